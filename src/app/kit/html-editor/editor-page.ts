import icons from 'tinymce/icons/default/icons.min.js?url';
import model from 'tinymce/models/dom/model.min.js?url';
import code from 'tinymce/plugins/code/plugin.min.js?url';
import link from 'tinymce/plugins/link/plugin.min.js?url';
import contentSkin from 'tinymce/skins/ui/oxide/content.inline.min.css?url';
import skin from 'tinymce/skins/ui/oxide/skin.min.css?url';
import theme from 'tinymce/themes/silver/theme.min.js?url';
import core from 'tinymce/tinymce.min.js?url';
import { spanishEditorTerms } from './editor-terms';

/**
 * What the application and the editor's page send each other: a text, and the number of the application's last
 * write.
 */
export interface EditorText {
  html: string;
  write: number;
}

/** The page says "ready" when it can take a text, and "missing" when a part of the editor did not load. */
export type EditorReport = EditorText | 'ready' | 'missing';

const EDITOR_CLASS = 'RarezeAppTinyMCEEditor';

const CONFIGURATION = {
  selector: `.${EDITOR_CLASS}`,
  toolbar:
    'undo redo | blocks | bold italic forecolor backcolor | link | alignleft aligncenter alignright | outdent indent | code',
  plugins: 'link code',
  // A page without an address can't reach into a frame of its own, so the text stands in the page itself.
  inline: true,
  fixed_toolbar_container: '#toolbar',
  toolbar_persist: true,
  toolbar_mode: 'wrap',
  menubar: false,
  link_title: false,
  link_target_list: false,
  promotion: false,
  // The page has them already.
  skin: false,
  content_css: false,
};

const STYLE = `
  html, body { height: 100%; margin: 0; }
  body { display: flex; flex-direction: column; }
  #toolbar { flex: none; }
  #toolbar .tox-editor-header { border: 0; border-radius: 0; border-bottom: 1px solid #E5E7EB; }
  .${EDITOR_CLASS} { flex: 1; overflow: auto; padding: 0 16px; outline: none;
    font-family: Inter-Regular, sans-serif; color: #4B5563; }
  .${EDITOR_CLASS} h1 { font-size: 36px; }
  .${EDITOR_CLASS} :is(h1, h2, h3, h4, h5, h6, strong) { font-family: Inter-SemiBold, sans-serif; font-weight: normal; }
`;

/** Stands before all else. */
const WATCH = `
  const tell = (message) => parent.postMessage(JSON.stringify(message), '*');
  addEventListener('error', ({ target }) => { if (target.localName === 'script') tell('missing'); }, true);
`;

/** Runs in the page. A link that is pressed is there to be edited; with Ctrl it is followed. */
const SCRIPT = `
  let write = 0;
  const report = () => tell({ html: tinymce.activeEditor.getContent(), write });
  addEventListener('message', ({ source, data }) => {
    if (source !== parent) return;
    const message = JSON.parse(data);
    write = message.write;
    tinymce.activeEditor.setContent(message.html);
    tinymce.activeEditor.undoManager.reset();
    report();
  });
  addEventListener('click', (event) => {
    const isEdited = event.target.closest('.${EDITOR_CLASS}');
    if (isEdited && !event.ctrlKey && !event.metaKey) event.preventDefault();
  }, true);
  tinymce.addI18n('es', SPANISH);
  setTimeout(() => tinymce.init({
    ...CONFIGURATION,
    setup: (editor) => editor.on('init', () => {
      editor.ui.show();
      editor.on('input change undo redo ExecCommand', report);
      tell('ready');
    }),
  }), 1);
`;

const script = (url: string) => `<script src="${url}"></script>`;
const style = (url: string) => `<link rel="stylesheet" href="${url}">`;

/** A page with nothing but an empty editor, which tells its text at first and after each change. */
export const makeEditorPage = ({ id, language, fonts }: { id: string; language: string; fonts: string }) =>
  [
    `<!DOCTYPE html><html lang="${language}"><head><meta charset="UTF-8"><script>${WATCH}</script>`,
    '<meta name="viewport" content="width=device-width, initial-scale=1, shrink-to-fit=no">',
    ...[skin, contentSkin].map(style),
    fonts,
    `<style>${STYLE}</style>`,
    ...[core, icons, model, theme, link, code].map(script),
    `</head><body><div id="toolbar"></div>`,
    `<div id="tinyMCERoot_${id}" class="${EDITOR_CLASS}" role="textbox" aria-multiline="true"></div>`,
    `<script>const CONFIGURATION = ${JSON.stringify({ ...CONFIGURATION, language })};`,
    `const SPANISH = ${JSON.stringify(spanishEditorTerms)};${SCRIPT}</script></body></html>`,
  ].join('');
