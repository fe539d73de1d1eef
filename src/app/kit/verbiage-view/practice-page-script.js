// Runs in the page of a practice's text, once that stands in its element.
const wrapper = document.body.firstElementChild;

/** Some devices fail to draw higher pages: the rest of such a page scrolls. */
const MAX_HEIGHT = 8000;
let last = '';

/** Tells the application how large the text is. The page scrolls only when the view stays lower than its text. */
function measure() {
  const { width, height } = wrapper.getBoundingClientRect();
  const size = JSON.stringify({ width, height: Math.min(height, MAX_HEIGHT) });
  const isCut = size === last && innerHeight + 1 < height;
  document.documentElement.style.overflowY = isCut ? 'auto' : 'hidden';
  if (size === last) return;
  last = size;
  parent.postMessage(size, '*');
}

// The application turns the page that is there into another one.
addEventListener('message', ({ source, data }) => {
  if (source !== parent) return;
  const { css, className, content } = JSON.parse(data);
  document.querySelector('style').textContent = css;
  wrapper.className = className;
  wrapper.innerHTML = content;
  dispatchEvent(new Event('resize'));
});

if ('tellsHeight' in document.currentScript.dataset) {
  measure();
  // Pictures and fonts come later.
  setTimeout(measure, 5);
  setInterval(measure, 100);
  addEventListener('resize', measure);
}
