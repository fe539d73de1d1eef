export * from './frame';
export { AutoLogoutModal } from './modals/auto-logout-modal/auto-logout-modal';
export { BasePage } from './pages/common/base-page/base-page';
export * from './sign-in/remembered-account';
export * from './sign-in/single-sign-on';
