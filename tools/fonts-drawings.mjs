/*
 * Describes the icons as data on a grid of 256, with y running down; the outlines themselves are
 * computed later, by the pen. Small helpers write SVG path data, which `line`, `solid`, `cut` and
 * their like wrap into parts. A drawing is the name of a picture from the icon set, one part, or a
 * list of parts. Order matters in a list: a part that takes away affects only what stands before
 * it. Three tables, of borrowed, shrunken and composed icons, are merged into the one that
 * `makeIconFont` looks names up in.
 */
import { at, carve, cut, cutLine, line, solid } from './fonts-pen.mjs';

/**
 * Two half circles, because an SVG arc that ends where it starts draws nothing. `circle(128, 72,
 * 44)` starts at the left, at 84, goes 88 to the right and 88 back.
 */
const circle = (x, y, r) => `M${x - r} ${y}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1 ${-2 * r} 0z`;
/**
 * With the default radius a dot is 18 across, half as thick again as the usual line of 12.
 */
const dot = (x, y, r = 9) => solid(circle(x, y, r));
/**
 * The line lies astride the radius: `ring(104, 84, 52)` covers 46 to 58 from the middle. Without a
 * `width`, the default of `line` applies.
 */
const ring = (x, y, r, width) => line(circle(x, y, r), width);
/**
 * `x` and `y` are the upper left corner. The straight runs are the sides less two radii, so `r`
 * may be at most half the shorter side: `box(156, 160, 76, 60)` has runs of 60 and 44. It returns
 * path text, so more strokes can be appended to it in the same string.
 */
const box = (x, y, width, height, r = 8) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`;
/** The medical cross: as an outline, `arm` thick. */
const cross = (x, y, half, arm) => {
  // How far each arm stands out from the square in the middle. For `cross(128, 156, 36, 24)` it is
  // 36 - 12 = 24, so the path spans 92 to 164 across and 120 to 192 down.
  const rest = half - arm / 2;
  return (
    `M${x - arm / 2} ${y - half}h${arm}v${rest}h${rest}v${arm}h${-rest}v${rest}h${-arm}v${-rest}` +
    `h${-rest}v${-arm}h${rest}z`
  );
};

/** Smaller in the font, and as much narrower, as the application enlarges them where they show. */
const drawnSmall = (scale, ...parts) => ({
  ...at(128 - 128 / scale, 128 - 128 / scale, 1 / scale, ...parts),
  advance: 1 / scale,
});

/** Puts a small sign over a lower corner of a picture, with air between them. */
const badge = (outline, ...parts) => [cut(outline, 20), ...parts];

/**
 * A list, so it has to be spread into a drawing: the pen doesn't look into lists within lists. The
 * shoulders end at (156, 162) and leave the lower right corner to a badge.
 */
const bust = [ring(104, 84, 52), line('M16 208c18-40 50-64 88-64 20 0 38 6 52 18')];
/**
 * A single name, which goes into a list as it is, without a spread.
 */
const clipboard = 'light/clipboard';
const plainFile = 'light/file';

/**
 * Only the body. The badge of the lock cuts with a taller box, from 124 to 220, because the
 * shackle rises to 146 - 22 = 124; cutting along the body alone would leave the person's lines
 * running into the shackle.
 */
const lockBody = box(156, 160, 76, 60);
const shield = 'M192 128l40 14v34c0 24-16 40-40 50-24-10-40-26-40-50v-34z';
/**
 * Its lower right edge slants, so its gap misses the calendar's corner: the point (215, 215) is
 * about 23 from that edge, and the cut reaches 20. That is why the calendar drawing also cuts a
 * box there.
 */
const pencil = 'M140 228v-30l56-56 30 30-56 56z';

// Rareze's mark, as in assets/public/icons/rareze.svg: an R with a heart for its eye.
const letterR =
  'M74 38h63a64 64 0 0 1 28 121.5l32 37.5a13 13 0 0 1-10 21h-26a14 14 0 0 1-11-5l-38-47h-8v38a14 14 0 0 1-14 14H74a14 14 0 0 1-14-14V52a14 14 0 0 1 14-14z';
/**
 * Cut with no gap, so exactly this shape is missing from the letter, whose own path has no hole.
 */
const heartOfR = 'M131 135c-21-13-35-25-35-42a19 19 0 0 1 35-10 19 19 0 0 1 35 10c0 17-14 29-35 42z';
/**
 * Scales about the middle of the grid: 128 × 0.68 + 128 × 0.32 is 128 again. Since `at` combines
 * its parts by themselves, the heart is cut from the letter only and not from a tile drawn
 * earlier. When the whole mark is carved out of a tile, the heart therefore stays solid inside the
 * missing letter.
 */
const mark = (scale) => at(128 * (1 - scale), 128 * (1 - scale), scale, solid(letterR), cut(heartOfR));
/**
 * A square from 24 to 232 with corners of 48. One logo draws its edge as a line, the other fills
 * it and carves the mark out.
 */
const tile = 'M72 24h112a48 48 0 0 1 48 48v112a48 48 0 0 1-48 48H72a48 48 0 0 1-48-48V72a48 48 0 0 1 48-48z';
/**
 * Nearly a full circle of radius 92 around (128, 112), closed by a tip at (128, 240). The sign
 * carved into it is placed to match: at a scale of 0.62 its middle falls on 52 + 79.36 and 32 +
 * 79.36, about (131, 111).
 */
const pinBubble = 'M128 20a92 92 0 0 1 36 177l-36 43-36-43A92 92 0 0 1 128 20z';

const ourOwn = {
  'fal-fa-user-shield': [...bust, ...badge(shield, line(shield))],
  'fal-fa-user-lock': [
    ...bust,
    ...badge(box(156, 124, 76, 96, 24), line(lockBody), line('M172 160v-14a22 22 0 0 1 44 0v14')),
  ],
  'fal-fa-user-md': [
    ring(128, 72, 44),
    line('M32 224v-8c0-36 28-64 64-64h64c36 0 64 28 64 64v8z'),
    line('M96 152v26'),
    ring(96, 190, 10),
    line('M160 152v20M140 200v-8a20 20 0 0 1 40 0v8'),
  ],
  'fal-fa-user-headset': [
    ring(128, 104, 36),
    line('M66 104v-8a62 62 0 0 1 124 0v8M190 132c0 18-14 30-34 30'),
    line('M66 104v26M190 104v26', 24),
    line('M32 224c16-24 50-36 96-36s80 12 96 36'),
  ],
  'fal-fa-file-spreadsheet': [plainFile, line('M88 120h80v72H88zM88 156h80M128 120v72')],
  'fal-fa-file-chart-pie': [plainFile, ring(128, 156, 34), line('M128 122v34l26 20')],
  'fal-fa-file-medical': [plainFile, line(cross(128, 156, 36, 24))],
  'fal-fa-file-user': [plainFile, ring(128, 138, 20), line('M92 196c4-22 18-38 36-38s32 16 36 38')],
  'fal-fa-file-certificate': [plainFile, ring(128, 140, 24), line('M114 160v40l14-10 14 10v-40')],
  'fal-fa-notes-medical': [clipboard, line(cross(128, 148, 36, 24))],
  'fal-fa-clipboard-check': [clipboard, line('M94 150l24 24 46-48')],
  'fal-fa-clipboard-list': [clipboard, ...[112, 148, 184].flatMap((y) => [dot(88, y), line(`M116 ${y}h52`)])],
  'fal-fa-clipboard-list-check': [
    clipboard,
    ...[124, 176].map((y) => line(`M78 ${y}l10 10 20-20M132 ${y}h40`)),
  ],
  'fal-fa-hand-holding-box': [
    'light/hand-coins',
    cut(box(116, 0, 140, 112, 0)),
    cut(box(172, 100, 70, 26)),
    line(`${box(124, 22, 84, 76)}M166 22v28`),
  ],
  'fal-fa-lightbulb-on': [
    line('M104 192v-10c0-10-6-18-14-26a54 54 0 1 1 76 0c-8 8-14 16-14 26v10zM108 224h40'),
    line('M128 28v12M36 116h12M208 116h12M62 50l9 9M194 50l-9 9'),
  ],
  'fal-fa-computer-speaker': [
    line('M144 184H32a8 8 0 0 1-8-8V72a8 8 0 0 1 8-8h112M72 216h72'),
    line(box(172, 40, 60, 176)),
    ring(202, 164, 14),
    dot(202, 84),
  ],
  'fal-fa-comment-alt-exclamation': ['light/chat', line('M128 84v40'), dot(128, 152, 10)],
  'fak-fa-eye-scan': [
    'light/corners-out',
    line('M64 128c14-22 36-36 64-36s50 14 64 36c-14 22-36 36-64 36s-50-14-64-36z'),
    ring(128, 128, 14),
  ],
  'fal-fa-family-pants': [
    ring(60, 56, 20),
    line('M36 224v-96a16 16 0 0 1 16-16h16a16 16 0 0 1 16 16v96M60 172v52'),
    ring(196, 56, 20),
    line('M172 224v-96a16 16 0 0 1 16-16h16a16 16 0 0 1 16 16v96M196 172v52'),
    ring(128, 124, 16),
    line('M110 224v-44a12 12 0 0 1 12-12h12a12 12 0 0 1 12 12v44M128 204v20'),
  ],
  'fal-fa-house-medical': ['light/house-simple', line(cross(128, 152, 34, 24))],
  'fak-fa-video-blocked': [
    'fill/video-camera',
    ...badge(circle(188, 188, 40), ring(188, 188, 36, 16), line('M164 164l48 48', 16)),
  ],
  'fak-fa-mic-blocked': [
    'fill/microphone',
    cut(box(178, 100, 60, 60)),
    ...badge(circle(188, 188, 40), ring(188, 188, 36, 16), line('M164 164l48 48', 16)),
  ],
  'fak-fa-rareze-mark': mark(1.1),
  'fak-fa-logo-outlined': [line(tile), mark(0.68)],
  'fak-fa-logo-mask': [solid(tile), carve(mark(0.73))],
  'fak-fa-cosignature': ['light/signature', line('M196 44v48M172 68h48')],
  'fak-fa-connecting': ['light/video-camera', ...[64, 100, 136].map((x) => dot(x, 128, 10))],
  'fal-fa-satellite-dish': [
    line('M44 100a80 80 0 0 0 112 112zM100 156l36-36'),
    line('M136 80a40 40 0 0 1 40 40M136 36a84 84 0 0 1 84 84'),
  ],
  'fal-fa-envelope-open-text': [
    line('M32 112v96a8 8 0 0 0 8 8h176a8 8 0 0 0 8-8v-96l-96 68z'),
    line('M64 134V48a8 8 0 0 1 8-8h112a8 8 0 0 1 8 8v86M100 80h56M100 112h56'),
  ],
  'fal-fa-allergies': ['light/hand', dot(112, 156), dot(148, 152), dot(132, 188)],
  'fab-fa-facebook-f': solid(
    'M148 232v-92h32l6-36h-38V84c0-12 6-20 22-20h18V32c-6-1-16-2-26-2-32 0-50 18-50 50v24H80v36h32v92z',
  ),
  'fal-fa-prescription-bottle-alt': [
    line(box(56, 32, 144, 40)),
    line('M72 72v144a8 8 0 0 0 8 8h96a8 8 0 0 0 8-8V72'),
    line(cross(128, 148, 34, 24)),
  ],
  'fal-fa-pills': [
    line('M64 136l72-72', 92),
    cutLine('M64 136l72-72', 68),
    line('M76 76l48 48'),
    ring(184, 184, 42),
    line('M160 208l48-48'),
  ],
  'fal-fa-calendar-edit': [
    'light/calendar-blank',
    cut(box(190, 200, 40, 40)),
    ...badge(pencil, line(pencil)),
  ],
  'fas-fa-wifi-exclamation': [
    'fill/wifi-high',
    cutLine('M208 56v72', 56),
    cut(box(212, 40, 44, 90)),
    line('M208 56v36', 20),
    dot(208, 124, 12),
  ],
  'fas-fa-prescription-bubble': [solid(pinBubble), carve(at(52, 32, 0.62, 'bold/prescription'))],
  'document-collection': 'light/files',
  'wallet-with-cash': [
    line('M216 88H40a8 8 0 0 0-8 8v112a8 8 0 0 0 8 8h176a8 8 0 0 0 8-8V96a8 8 0 0 0-8-8z'),
    line('M224 128h-40a24 24 0 0 0 0 48h40M56 88V48a8 8 0 0 1 8-8h128a8 8 0 0 1 8 8v40'),
    line('M112 88a16 16 0 1 1 32 0'),
  ],
  'users-chat-with-bubble': [
    ring(68, 148, 28),
    line('M20 224c8-28 26-44 48-44s40 16 48 44'),
    ring(188, 148, 28),
    line('M140 224c8-28 26-44 48-44s40 16 48 44'),
    line('M88 28h80a8 8 0 0 1 8 8v48a8 8 0 0 1-8 8h-28l-12 14-12-14H88a8 8 0 0 1-8-8V36a8 8 0 0 1 8-8z'),
  ],
  'search-documents': [
    'light/files',
    cut(box(76, 140, 64, 56)),
    ...badge(circle(172, 172, 44), ring(168, 168, 36), line('M194 194l32 32')),
  ],
  'person-with-envelope': [
    ...bust,
    ...badge(box(136, 152, 100, 68), line(box(136, 152, 100, 68)), line('M138 156l48 36 48-36')),
  ],
  'rx-suppliers': 'light/first-aid-kit',
  exclamation: 'light/exclamation-mark',
  'screen-share': 'fill/monitor-arrow-up',
  scheduling: [
    'light/calendar-blank',
    ...badge(circle(184, 184, 44), ring(184, 184, 44), line('M184 160v24h20')),
  ],
  meeting: [
    ...[72, 184].flatMap((x) => [ring(x, 68, 28), line(`M${x - 40} 156c4-26 20-40 40-40s36 14 40 40`)]),
    line('M16 156h224M44 156v64M212 156v64'),
  ],
  'desk-with-monitor': [
    line(`${box(72, 40, 112, 76)}M128 116v32M16 148h224M36 148v68M220 148v68M144 148v40h76`),
  ],
  'noinsurance-icon': [
    'light/identification-card',
    cut(box(140, 126, 70, 40)),
    ...badge(circle(192, 184, 40), ring(192, 184, 40), line('M178 170l28 28M206 170l-28 28')),
  ],
  'personal-info': 'light/identification-badge',
  'rx-drug-bottles': [
    line(`${box(28, 40, 112, 36)}M40 76v132a8 8 0 0 0 8 8h72a8 8 0 0 0 8-8V76M40 112h88M40 172h88`),
    line(`${box(160, 104, 72, 32)}M168 136v72a8 8 0 0 0 8 8h40a8 8 0 0 0 8-8v-72M168 176h56`),
  ],
  patients: 'light/users-three',
};

/**
 * Each value is a weight and an icon, from which the pen makes a file name: "fill/house" is read
 * from fill/house-fill.svg. A misspelt one shows only when the font is made and the file can't be
 * read. Several names may share a picture. A plain text has no `advance`, so these icons take the
 * full width of the em.
 */
const fromTheSet = {
  'fal-fa-question-circle': 'light/question',
  'fas-fa-android-lock': 'fill/lock-simple',
  'fal-fa-hand-holding-heart': 'light/hand-heart',
  'fal-fa-text': 'light/text-t',
  'fas-fa-heart': 'fill/heart',
  'fas-fa-reply': 'bold/arrow-bend-up-left',
  'fal-fa-file-lines': 'light/file-text',
  'fas-fa-circle-pause': 'fill/pause-circle',
  'fas-fa-circle-play': 'fill/play-circle',
  'fas-fa-house': 'fill/house',
  'fal-fa-ellipsis': 'light/dots-three',
  'fal-fa-ellipsis-vertical': 'light/dots-three-vertical',
  'fas-fa-user-friends': 'fill/users',
  'fal-fa-check': 'light/check',
  'fas-fa-high-definition': 'fill/high-definition',
  'fal-fa-triangle-exclamation': 'light/warning',
  'fal-fa-phone': 'light/phone',
  'fal-fa-chalkboard-user': 'light/chalkboard-teacher',
  'fal-fa-camera-rotate': 'light/camera-rotate',
  'fal-fa-shield-plus': 'light/shield-plus',
  'fas-fa-phone-hangup': 'fill/phone-disconnect',
  'fal-fa-reply': 'light/arrow-bend-up-left',
  'fal-fa-fingerprint': 'light/fingerprint',
  'fak-fa-face-id': 'light/scan-smiley',
  'fal-fa-sort-amount-down-alt': 'light/sort-ascending',
  'fal-fa-map-location-dot': 'light/map-pin-area',
  'fal-fa-chevron-down': 'light/caret-down',
  'fas-fa-phone': 'fill/phone',
  'fak-fa-signature': 'light/signature',
  'fak-fa-favorites-folder': 'light/folder-simple-star',
  'fal-fa-analytics': 'light/chart-line-up',
  'fas-fa-thumbtack': 'fill/push-pin',
  'fal-fa-infinity': 'light/infinity',
  'fal-fa-search': 'light/magnifying-glass',
  'fal-fa-wheelchair': 'light/wheelchair',
  'fal-fa-minus': 'light/minus',
  'fal-fa-cog': 'light/gear',
  'fal-fa-clipboard': 'light/clipboard',
  'fas-fa-star': 'fill/star',
  'fab-fa-twitter': 'fill/twitter-logo',
  'fal-fa-webcam': 'light/webcam',
  'fal-fa-trash-alt': 'light/trash',
  'fal-fa-stethoscope': 'light/stethoscope',
  'fal-fa-star': 'light/star',
  'fal-fa-exchange': 'light/arrows-left-right',
  'fal-fa-cloud-upload': 'light/cloud-arrow-up',
  'fal-fa-address-card': 'light/identification-card',
  'fas-fa-video': 'fill/video-camera',
  'fas-fa-video-slash': 'fill/video-camera-slash',
  'fas-fa-microphone': 'fill/microphone',
  'fas-fa-microphone-slash': 'fill/microphone-slash',
  'fas-fa-ban': 'bold/prohibit',
  'fak-fa-exclamation-triangle-solid': 'fill/warning',
  'fal-fa-print': 'light/printer',
  'fal-fa-paper-plane': 'light/paper-plane-tilt',
  'fal-fa-sync': 'light/arrows-clockwise',
  'fal-fa-building': 'light/building',
  'fal-fa-sign-out': 'light/sign-out',
  'fal-fa-life-ring': 'light/lifebuoy',
  'fal-fa-hospital-alt': 'light/hospital',
  'fal-fa-hourglass-half': 'light/hourglass-medium',
  'fal-fa-minus-circle': 'light/minus-circle',
  'fal-fa-images': 'light/images',
  'fal-fa-heartbeat': 'light/heartbeat',
  'fal-fa-handshake': 'light/handshake',
  'fal-fa-envelope': 'light/envelope',
  'fal-fa-ban': 'light/prohibit',
  'fal-fa-arrow-to-bottom': 'light/arrow-line-down',
  'fas-fa-question-circle': 'fill/question',
  'fal-fa-volume': 'light/speaker-high',
  'fal-fa-volume-slash': 'light/speaker-slash',
  'fal-fa-syringe': 'light/syringe',
  'fal-fa-prescription': 'light/prescription',
  'fal-fa-lock-alt': 'light/lock-key',
  'fal-fa-list': 'light/list-bullets',
  'fal-fa-eye': 'light/eye',
  'fal-fa-dollar-sign': 'light/currency-dollar',
  'fal-fa-credit-card': 'light/credit-card',
  'fal-fa-check-circle': 'light/check-circle',
  'fal-fa-camera': 'light/camera',
  'fal-fa-bars': 'light/list',
  'fas-fa-calendar-check': 'fill/calendar-check',
  'fal-fa-user-cog': 'light/user-gear',
  'fas-fa-user-circle': 'fill/user-circle',
  'fal-fa-user': 'light/user',
  'fal-fa-user-plus': 'light/user-plus',
  'fal-fa-user-friends': 'light/users',
  'fal-fa-user-circle': 'light/user-circle',
  'fas-fa-comments': 'fill/chats',
  'fal-fa-paperclip': 'light/paperclip',
  'fal-fa-history': 'light/clock-counter-clockwise',
  'fal-fa-globe': 'light/globe',
  'fal-fa-comment': 'light/chat',
  'fal-fa-comment-lines': 'light/chat-text',
  'fal-fa-clock': 'light/clock',
  'fal-fa-calendar-plus': 'light/calendar-plus',
  'fal-fa-calendar-day': 'light/calendar-dot',
  'fal-fa-calendar-check': 'light/calendar-check',
  'fal-fa-calendar-alt': 'light/calendar-dots',
  'fal-fa-bell': 'light/bell',
  'fas-fa-users': 'fill/users-three',
  'fas-fa-sliders-h': 'fill/sliders-horizontal',
  'fas-fa-times-circle': 'fill/x-circle',
  'fas-fa-circle': 'fill/circle',
  'fas-fa-check-circle': 'fill/check-circle',
  'fal-fa-plus-circle': 'light/plus-circle',
  'fal-fa-pen': 'light/pencil-simple',
  'fal-fa-circle': 'light/circle',
  'fal-fa-chevron-up': 'light/caret-up',
  'fal-fa-chevron-right': 'light/caret-right',
  'fal-fa-chevron-left': 'light/caret-left',
  'fal-fa-circle-check-light': 'light/check-circle',
  'fal-fa-circle-exclamation-light': 'light/warning-circle',
  'fal-fa-video': 'light/video-camera',
  'fas-fa-prescription': 'bold/prescription',
  'fas-fa-circle-exclamation': 'fill/warning-circle',
  'fas-fa-ios-aa': 'bold/text-aa',
  'fas-fa-filter-list': 'bold/funnel-simple',
  desk: 'light/desk',
  trophy: 'light/trophy',
  sofa: 'light/couch',
};

/**
 * The first number is the factor by which the picture shrinks. With 2, `at` halves it around the
 * middle (64 + 128 / 2 = 128) and `advance` becomes 0.5, so `makeIconFont` gives the glyph 512
 * units instead of 1024 and moves it left by 256 to keep it centred. Line thickness shrinks along
 * with it.
 */
const enlarged = {
  'fal-fa-times': drawnSmall(1.6, 'light/x'),
  'fal-fa-plus': drawnSmall(4 / 3, 'light/plus'),
  'fas-fa-check': drawnSmall(1.34, 'bold/check'),
  'fal-fa-angle-up': drawnSmall(2, 'light/caret-up'),
  'fal-fa-angle-down': drawnSmall(2, 'light/caret-down'),
  'fal-fa-angle-left': drawnSmall(2, 'light/caret-left'),
  'fal-fa-angle-right': drawnSmall(2, 'light/caret-right'),
  'fal-fa-long-arrow-left': drawnSmall(2, 'light/arrow-left'),
};

/**
 * For a name in more than one table the last spread wins. `makeIconFont` goes by icon-codes.json:
 * a name there without an entry here stops it with an error, while an entry here without a code is
 * passed over.
 */
export const drawings = { ...fromTheSet, ...enlarged, ...ourOwn };
