// Runs in the frame before the page's own scripts. Links are told to the application and not followed; only those to
// a place in the same page are, which a page without an address can't do by itself.
addEventListener('click', (event) => {
  const link = event.target.closest?.('a[href], area[href]');
  if (!link || event.defaultPrevented) return;
  event.preventDefault();
  const address = link.getAttribute('href');
  if (address[0] === '#') document.getElementById(decodeURIComponent(address.slice(1)))?.scrollIntoView();
  else parent.postMessage({ webView: 'link', url: link.href }, '*');
});
