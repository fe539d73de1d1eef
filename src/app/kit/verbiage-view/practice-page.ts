import { generateFontStyleTag } from '@/framework';
import script from './practice-page-script.js?url&no-inline';

/** What a practice's text needs of its page. */
export interface PracticePage {
  /** The class of the element around the content. */
  className: string;
  css: string;
  content: string;
}

export const WRAPPER = 'rarezeAppVerbiageViewContentWrapperDiv';

export const writePage = ({ className, css, content }: PracticePage, tellsHeight: boolean) =>
  [
    '<!DOCTYPE html><html><head>',
    // An address without a host must not lead into the application.
    '<base href="about:blank">',
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<style type="text/css">${css}</style>`,
    generateFontStyleTag(),
    `</head><body><div id="${WRAPPER}" class="${className}">${content}</div>`,
    `<script src="${new URL(script, globalThis.location?.href)}"${tellsHeight ? ' data-tells-height' : ''}></script>`,
    '</body></html>',
  ].join('');
