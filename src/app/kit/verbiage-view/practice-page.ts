import { generateFontStyleTag } from '@/framework';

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
    `<script>${tellsHeight ? HEIGHT_SCRIPT : ''}</script></body></html>`,
  ].join('');

/** Turns the page that is there into that one. */
export const getChangeScript = ({ className, css, content }: PracticePage) => `
  document.querySelector('style').textContent = ${JSON.stringify(css)};
  Object.assign(document.getElementById('${WRAPPER}'), ${JSON.stringify({ className, innerHTML: content })});
  dispatchEvent(new Event('resize'));`;

/** Some devices fail to draw higher pages: the rest of such a page scrolls. */
const MAX_HEIGHT = 8000;

/**
 * Tells the application how large the content is, at once, whenever the window changes and every 100 ms, since
 * pictures and fonts come later. The page scrolls only when the view stays lower than its content.
 */
const HEIGHT_SCRIPT = `(() => {
  let last = '';
  const measure = () => {
    const element = document.getElementById('${WRAPPER}');
    if (!element) return;
    const box = element.getBoundingClientRect();
    const size = JSON.stringify({ width: box.width, height: Math.min(box.height, ${MAX_HEIGHT}) });
    const isCut = size === last && innerHeight + 1 < box.height;
    document.documentElement.style.overflowY = isCut ? 'auto' : 'hidden';
    if (size === last) return;
    last = size;
    parent.postMessage(size, '*');
  };
  measure();
  setTimeout(measure, 5);
  setInterval(measure, 100);
  addEventListener('resize', measure);
})();`;
