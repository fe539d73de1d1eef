// Runs in the editor's page, before the editor's own parts.
const tell = (message) => parent.postMessage(JSON.stringify(message), '*');
const { configuration, spanish } = JSON.parse(document.currentScript.dataset.settings);

let isMissing = false;
let write = 0;

const report = () => tell({ html: tinymce.activeEditor.getContent(), write });

tell('begun');

addEventListener(
  'error',
  ({ target }) => {
    if (target.localName !== 'script') return;
    isMissing = true;
    tell('missing');
  },
  true,
);

addEventListener('message', ({ source, data }) => {
  if (source !== parent) return;
  const message = JSON.parse(data);
  if ('isLocked' in message) {
    // Without it, a text that can't be changed would lose the focus.
    tinymce.activeEditor.getBody().tabIndex = 0;
    tinymce.activeEditor.mode.set(message.isLocked ? 'readonly' : 'design');
    return;
  }
  write = message.write;
  tinymce.activeEditor.setContent(message.html);
  tinymce.activeEditor.undoManager.reset();
  report();
});

// A link that is pressed is there to be edited; with Ctrl it is followed.
addEventListener(
  'click',
  (event) => {
    const isEdited = event.target.closest(configuration.selector);
    if (isEdited && !event.ctrlKey && !event.metaKey) event.preventDefault();
  },
  true,
);

addEventListener('load', () => {
  if (isMissing) return;
  tinymce.addI18n('es', spanish);
  tinymce.init({
    ...configuration,
    setup: (editor) =>
      editor.on('init', () => {
        editor.ui.show();
        editor.on('input change undo redo ExecCommand', report);
        tell('ready');
      }),
  });
});
