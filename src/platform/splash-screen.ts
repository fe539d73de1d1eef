import { getWindow } from './window';

const DELAY_MS = 500;
const DURATION_MS = 850;

/** Takes away the picture that the page shows until the application has something to show. */
export function hideSplashScreen(): void {
  const splash = getWindow()?.document.getElementById('splash');
  if (!splash || splash.style.pointerEvents === 'none') return;
  // What lies under it can be used at once.
  splash.style.pointerEvents = 'none';
  const fading = splash.animate?.([{}, { opacity: 0, transform: 'scale(1.6)' }], {
    delay: DELAY_MS,
    duration: DURATION_MS,
    easing: 'ease-out',
  });
  const remove = () => {
    splash.hidden = true;
  };
  if (fading) fading.finished.then(remove, remove);
  else remove();
}
