import icons from 'tinymce/icons/default/icons.min.js?url&no-inline';
import model from 'tinymce/models/dom/model.min.js?url&no-inline';
import code from 'tinymce/plugins/code/plugin.min.js?url&no-inline';
import link from 'tinymce/plugins/link/plugin.min.js?url&no-inline';
import contentSkin from 'tinymce/skins/ui/oxide/content.inline.min.css?url&no-inline';
import skin from 'tinymce/skins/ui/oxide/skin.min.css?url&no-inline';
import theme from 'tinymce/themes/silver/theme.min.js?url&no-inline';
import core from 'tinymce/tinymce.min.js?url&no-inline';
import { escapeHTML } from '@/utils';
import script from './editor-page-script.js?url&no-inline';
import { spanishEditorTerms } from './editor-terms';

/**
 * What the application and the editor's page send each other: a text, and the number of the application's last
 * write.
 */
export interface EditorText {
  html: string;
  write: number;
}

/** Whether the text can only be read. */
export interface EditorLock {
  isLocked: boolean;
}

/**
 * The page says "begun" first of all, "ready" when it can take a text, and "missing" when a part of the editor did not
 * load.
 */
export type EditorReport = EditorText | 'begun' | 'ready' | 'missing';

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
  // The page itself brings the editor's styles.
  skin: false,
  content_css: false,
};

const STYLE = `
  html, body { height: 100%; margin: 0; }
  body { display: flex; flex-direction: column; }
  #toolbar { flex: none; }
  #toolbar .tox-editor-header { border: 0; border-radius: 0; border-bottom: 1px solid #E5E7EB; }
  .${EDITOR_CLASS} { flex: 1; overflow: auto; padding: 0 16px; outline: none;
    font-family: Inter-Regular, sans-serif; color: rgb(131,137,140); }
  .${EDITOR_CLASS} h1 { font-size: 36px; }
  .${EDITOR_CLASS} :is(h1, h2, h3, h4, h5, h6, strong) { font-family: Inter-SemiBold, sans-serif; font-weight: normal; }
`;

const toScript = (url: string) => `<script src="${url}"></script>`;
const toStyle = (url: string) => `<link rel="stylesheet" href="${url}">`;

/** A page with nothing but an empty editor, which tells its text at first and after each change. */
export function makeEditorPage({
  id,
  language,
  fonts,
}: {
  id: string;
  language: string;
  fonts: string;
}): string {
  const settings = { configuration: { ...CONFIGURATION, language }, spanish: spanishEditorTerms };
  return [
    `<!DOCTYPE html><html lang="${language}"><head><meta charset="UTF-8">`,
    `<script src="${script}" data-settings="${escapeHTML(JSON.stringify(settings))}"></script>`,
    '<meta name="viewport" content="width=device-width, initial-scale=1, shrink-to-fit=no">',
    ...[skin, contentSkin].map(toStyle),
    fonts,
    `<style>${STYLE}</style>`,
    ...[core, icons, model, theme, link, code].map(toScript),
    '</head><body><div id="toolbar"></div>',
    `<div id="tinyMCERoot_${id}" class="${EDITOR_CLASS}" role="textbox" aria-multiline="true"></div>`,
    '</body></html>',
  ].join('');
}
