/*
 * Serves logos and portraits drawn as SVG, and files out of the world's vault. The drawings depend
 * on the address alone, so browsers may keep them for an hour. A file id that the vault doesn't
 * find among the open files ends in a refusal.
 */
import { open, type Routes } from '../core/calls';
import { missing } from '../core/refusals';
import { sendFile } from '../vault/routes';

const SKIN = ['#f1c9a5', '#8d5a3b', '#d9a273', '#5f3a25', '#e8b58e'];
const HAIR = ['#2b2118', '#6b4226', '#1b1b1f', '#a9642f', '#9b9ba1'];
const CLOTHES = ['#2f7f86', '#5a6ea8', '#a85a6e', '#6f8f4e', '#8a6bb0', '#c08a3e'];
const WALL = ['#dcebea', '#e6e3f1', '#f4e5dc', '#e3eedb'];

/** A drawn face that is always the same for the same number. */
function portrait(seed: number): string {
  // Seed 7 with step 3 on the four walls gives 21 % 4, the color at index 1. A step must share no
  // factor with its list's length, or some colors would never be picked; keep to that when a list
  // grows.
  const pick = (colors: string[], step: number) => colors[(seed * step) % colors.length];
  const longHair = seed % 2 === 1 ? `<rect x="30" y="38" width="40" height="38" rx="14"/>` : '';
  // SVG paints in the order written, so the hair comes before the face that covers its middle, and
  // the eyes and mouth come last.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="${pick(WALL, 3)}"/>
<g fill="${pick(HAIR, 3)}"><circle cx="50" cy="38" r="21"/>${longHair}</g>
<path d="M14 100c0-22 16-31 36-31s36 9 36 31z" fill="${pick(CLOTHES, 5)}"/>
<g fill="${pick(SKIN, 2)}"><path d="M42 54h16v14a8 8 0 0 1-16 0z"/><ellipse cx="50" cy="43" rx="15" ry="18"/></g>
<g fill="#2b2118"><circle cx="44" cy="42" r="1.8"/><circle cx="56" cy="42" r="1.8"/></g>
<path d="M44 51q6 5 12 0" fill="none" stroke="#2b2118" stroke-width="1.8" stroke-linecap="round"/></svg>`;
}

const LOGO = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect width="64" height="64" rx="16" fill="#17408b"/>
<path d="M26 14h12v12h12v12H38v12H26V38H14V26h12z" fill="#fff"/><path d="M12 54q10-7 20 0t20 0" fill="none" stroke="#9fd8dc" stroke-width="4" stroke-linecap="round"/></svg>`;

const JUNIPER_LOGO = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect width="64" height="64" rx="16" fill="#2f6b4f"/>
<path d="M32 10l13 17h-7l10 14H16l10-14h-7z" fill="#d8efc9"/><path d="M29 41h6v12h-6z" fill="#d8efc9"/><g fill="#f2b84b"><circle cx="26" cy="33" r="3"/><circle cx="38" cy="36" r="3"/></g></svg>`;

const drawing = (svg: string) =>
  new Response(svg, { headers: { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' } });

/**
 * The seed is read up to its first character that isn't a digit, so 12.svg draws portrait 12. Text
 * without a leading number draws portrait 0.
 */
export const mediaRoutes: Routes = {
  'GET root /media/logo.svg': open(() => drawing(LOGO)),
  'GET root /media/juniper.svg': open(() => drawing(JUNIPER_LOGO)),
  'GET root /media/portraits/:seed': open(({ params }) =>
    drawing(portrait(Number.parseInt(params['seed'] ?? '', 10) || 0)),
  ),
  'GET root /media/files/:id': open(({ world, params }) => {
    const file = world.vault.file(world.openFiles, params['id']!);
    if (!file) throw missing('This file');
    return sendFile(file);
  }),
};
