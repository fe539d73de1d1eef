// The gallery's pages. They enter the flow "demo" as they load, and follow each other in this order.

export { ColorDemoPage, colorListViewStyle } from './pages/color-demo';
export { ComponentDemoPage, componentDemoPageFactory } from './pages/component-demo';
export { FieldDemoPage } from './pages/field-demo';
export { IconDemoPage, iconListViewStyle } from './pages/icon-demo';
export { MiscDemoPage } from './pages/misc-demo';
