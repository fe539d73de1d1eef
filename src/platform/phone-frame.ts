import { getBrowserDetails, isDesktop } from './device-kind';
import { getWindow } from './window';

const NAME = 'rareze-phone';
const WIDTH = 412;
const HEIGHT = 915;
/**
 * A phone that is held sideways is wide, too, but not so high. A large tablet asks for pages as a computer does, and has
 * no mouse.
 */
const WIDER_THAN_A_PHONE = '(min-width: 700px) and (min-height: 500px) and (pointer: fine)';

/**
 * In a window much wider than a phone, the page shows itself once more in a frame of a phone's size and does nothing
 * else: sizes, the keyboard and overlays are then all true. Answers whether it did.
 */
export function showInPhoneFrame(): boolean {
  const page = getWindow();
  if (!page || isDesktop() || page.parent !== page || !page.matchMedia?.(WIDER_THAN_A_PHONE).matches)
    return false;
  // A tablet is one of the devices that the application is made for.
  if (getBrowserDetails()?.os === 'android') return false;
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
