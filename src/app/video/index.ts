// The call: its session, lobby, screen and tiles.

export { type CallServices, createCallServices } from './session/call-services';
