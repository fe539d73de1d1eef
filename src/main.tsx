import { createRoot } from 'react-dom/client';
import { getStartAddress, hideSplashScreen, isInsideWebView, showInPhoneFrame } from './platform';
import { silenceConsole } from './shell/console/app-console';

/** `/?gallery` shows the components, which nobody else has to load. */
async function start() {
  const isGallery = /[?&]gallery(?![^=&#])/.test(getStartAddress());
  const Root = isGallery ? (await import('./debug')).GalleryApplication : (await import('./shell')).AppRoot;
  if (isGallery) hideSplashScreen();
  createRoot(document.getElementById('root')!).render(<Root />);
}

if (!isInsideWebView() && !showInPhoneFrame()) {
  silenceConsole();
  void start();
}
