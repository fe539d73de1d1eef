// The provider's home and the visit side bar, put together from the other rooms.

export { SideBarContent } from './side-bar/side-bar-content';
