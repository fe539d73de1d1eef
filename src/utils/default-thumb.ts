/** The picture of a person who has none: head and shoulders in grey. */
export const DEFAULT_THUMB = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">' +
    '<path fill="#E5E7EB" d="M0 0h96v96H0z"/>' +
    '<g fill="#9CA3AF"><circle cx="48" cy="37" r="17"/><path d="M14 96c0-20 15-33 34-33s34 13 34 33z"/></g></svg>',
)}`;
