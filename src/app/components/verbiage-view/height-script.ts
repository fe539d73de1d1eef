/** Some devices fail to draw higher pages: the rest of such a page scrolls. */
const MAX_HEIGHT = 8000;

/**
 * Runs in the page: tells the application how large the content is, at once, whenever the window changes and every
 * 100 ms, since pictures and fonts come later. The page scrolls only when the view stays lower than its content.
 */
export const getHeightScript = (elementID: string) => `(() => {
  let last = '';
  const measure = () => {
    const element = document.getElementById('${elementID}');
    if (!element) return;
    const box = element.getBoundingClientRect();
    const size = JSON.stringify({ width: box.width, height: Math.min(box.height, ${MAX_HEIGHT}) });
    const isCut = size === last && innerHeight + 1 < box.height;
    document.documentElement.style.overflowY = isCut ? 'auto' : 'hidden';
    if (size === last) return;
    last = size;
    parent.postMessage(size, '*');
  };
  setTimeout(measure, 5);
  setInterval(measure, 100);
  addEventListener('resize', measure);
})();`;
