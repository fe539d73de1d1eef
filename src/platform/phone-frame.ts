import { isDesktop, isHandheld } from './device-kind';
import { getWindow } from './window';

const NAME = 'rareze-phone';
const WIDTH = 412;
const HEIGHT = 915;
/** In a lower one the frame would be no phone. */
const WIDER_THAN_A_PHONE = '(min-width: 700px) and (min-height: 500px)';

/**
 * In a window much wider than a phone, the page shows itself once more in a frame of a phone's size and does nothing
 * else: sizes, the keyboard and overlays are then all true. Answers whether it did.
 */
export function showInPhoneFrame(): boolean {
  const page = getWindow();
  if (!page || isDesktop() || page.parent !== page || !page.matchMedia?.(WIDER_THAN_A_PHONE).matches)
    return false;
  // A tablet is one of the devices that the application is made for.
  if (isHandheld()) return false;
  const { document, location, history } = page;
  const frame = document.createElement('iframe');
  frame.name = NAME;
  frame.title = document.title;
  frame.src = location.href;
  frame.allow =
    'camera; microphone; geolocation; autoplay; fullscreen; clipboard-read; clipboard-write; web-share; screen-wake-lock; display-capture; publickey-credentials-get; publickey-credentials-create';
  frame.style.cssText = `width: ${WIDTH}px; height: min(${HEIGHT}px, 100vh); border: 0; background: #fff`;
  document.body.style.cssText = 'display: grid; place-items: center; background: #dfe4ea';
  document.body.replaceChildren(frame);
  // A link may carry a token: only the frame has to know it.
  history.replaceState(null, '', '/');
  return true;
}
