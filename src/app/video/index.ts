// The call: its session, lobby, screen and tiles.

export { VisitAttendeesPanel } from './screen/attendees-panel/visit-attendees-panel';
export { type CallServices, createCallServices } from './session/call-services';
export { AudioMeter } from './tiles/audio-meter/audio-meter';
