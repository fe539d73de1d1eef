export { GalleryApplication } from './gallery-application';
