// What stands around every page: header, menus, plain base pages, notices.

export { createExpressRoom } from './ad-hoc-calls';
export { AutoLogoutModal } from './auto-logout-modal/auto-logout-modal';
export { AvailabilitySwitch } from './availability-switch/availability-switch';
export { ExpressRoomButton } from './express-room-button/express-room-button';
export { HeaderBar } from './header-bar/header-bar';
export { HelpFragment } from './help/help-fragment';
export { HelpModal } from './help/help-modal';
export { LanguageSelect } from './language-choice/language-select';
export { Navigator } from './navigator/navigator';
export { BasePage, type BasePageProps } from './pages/base-page/base-page';
export { basePageStyles, wideHeaderStyles } from './pages/base-page/base-page-styles';
export { enrollmentBasePageStyles } from './pages/enrollment-base/enrollment-base-styles';
export type { HeaderBarProps } from './pages/scene/scene';
export { PatientAccountTitleButton } from './patient-account-title-button/patient-account-title-button';
export { RequestVisitButton } from './request-visit-button/request-visit-button';
export { SideMenuContent, type SideMenuEntry } from './side-menu/side-menu-content';
export { sideMenuItem, staffMenuItem } from './side-menu/side-menu-item';
export { TestModeOverlay } from './test-mode-overlay/test-mode-overlay';
export { Toast, type ToastProps } from './toast/toast';
export { UserProfileButton } from './user-menu/user-profile-button';
