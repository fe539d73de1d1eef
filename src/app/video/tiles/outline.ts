/** Keeps a white mark readable over a picture of a white wall. */
export const OUTLINE = { filter: 'drop-shadow(0 0 1px rgba(0, 0, 0, 0.8))' };
