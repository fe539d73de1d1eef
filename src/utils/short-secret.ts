import { digest } from './digests';

/** What a developer types to prove that the device is theirs: eight signs made of its id. */
export const generateShortSecret = (deviceID: string) =>
  digest(`remote console ${deviceID}`).slice(0, 8).toUpperCase();
