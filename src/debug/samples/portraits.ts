/** A drawn person, as a link that needs no service. */
export const drawPortrait = (skin: string, hair: string, coat: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><path fill="#DCE7F3" d="M0 0h96v96H0z"/>
     <path fill="${hair}" d="M26 42c0-17 9-26 22-26s22 9 22 26v16H26z"/><circle cx="48" cy="42" r="17" fill="${skin}"/>
     <path fill="${skin}" d="M41 55h14v14H41z"/><path fill="${coat}" d="M12 96c0-20 14-30 36-30s36 10 36 30z"/></svg>`,
  )}`;

/**
 * One link stands for all four sizes, as a vector drawing scales. It sets large_url but no
 * small_url, while the sample patients list small_url by hand and have no large_url.
 */
export const withPicture = (url: string) => ({
  large_url: url,
  medium_url: url,
  thumb_url: url,
  tiny_url: url,
});
