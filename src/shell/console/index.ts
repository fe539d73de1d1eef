export { onConsoleError, silenceConsole } from './app-console';
export { RemoteConsole } from './remote-console';
