export { onConsoleError } from './app-console';
export { RemoteConsole } from './remote-console';
