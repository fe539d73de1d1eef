export * from './frame';
export { BasePage } from './pages/common/base-page/base-page';
