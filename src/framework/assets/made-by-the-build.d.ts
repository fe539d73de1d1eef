declare module 'virtual:icon-font' {
  /** The TrueType file in base64. */
  export const data: string;
}

declare module 'virtual:text-fonts' {
  /** TrueType files in base64. */
  export const light: string;
  export const regular: string;
  export const semiBold: string;
}

declare module 'virtual:media' {
  import type { AssetFile } from './media';

  export const images: AssetFile[];
  export const sounds: AssetFile[];
  export const editorFiles: AssetFile[];
}
