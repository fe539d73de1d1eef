export { GalleryApplication } from './gallery/gallery-application';
