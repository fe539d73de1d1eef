import { biometrics, isDesktop, isMobileBrowser, type PromptResult, type Sensor } from '@/platform';
import { getBrowserSensor } from './browser-sensor';

/** What failed, as a text. */
export interface BiometricFailure {
  error: string;
}

/** Answers what the device does. A failure is logged, and answered as a record. */
async function ask<T>(problem: string, run: () => Promise<T>): Promise<T | BiometricFailure> {
  try {
    return await run();
  } catch (error) {
    console.log(problem, error);
    return { error: String(error) };
  }
}

const cancelButtonText = 'Cancel';

/** Makes a new key pair in the place of an earlier one. */
export const createKeys = () =>
  ask('Unable to create keys:', async () => {
    await biometrics.deleteKeys();
    return biometrics.createKeys();
  });

export const deleteKeys = () =>
  ask('Unable to delete keys:', async () => {
    await biometrics.deleteKeys();
    return { success: true };
  });

export const createSignature = (payload: string, promptMessage: string) =>
  ask('Unable to create signature:', () =>
    biometrics.createSignature({ payload, promptMessage, cancelButtonText }),
  );

export const simplePrompt = (promptMessage: string): Promise<PromptResult | BiometricFailure> =>
  ask('Unable to activate sensor:', () => biometrics.simplePrompt({ promptMessage, cancelButtonText }));

/** Asks for the device's own code. */
export const passcodePrompt = (promptMessage: string): Promise<PromptResult | BiometricFailure> =>
  ask('Unable to show passcode screen:', () => biometrics.passcodePrompt({ promptMessage }));

/** Undefined when the device doesn't answer. */
export const biometricKeysExist = (): Promise<boolean | undefined> =>
  biometrics.biometricKeysExist().then(
    ({ keysExist }) => keysExist,
    () => undefined,
  );

/** The device's last answer, so that a new page shows the switch at once. */
export let knownSensor: Partial<Sensor> = {};

/** An empty record when the device doesn't answer. */
export async function getBiometricSensor(): Promise<Partial<Sensor>> {
  knownSensor = await askForSensor();
  return knownSensor;
}

async function askForSensor(): Promise<Partial<Sensor>> {
  if (isMobileBrowser()) return getBrowserSensor();
  // A computer has no such keys of its own.
  if (isDesktop()) return {};
  try {
    return (await biometrics.isSensorAvailable()) ?? {};
  } catch (error) {
    console.log("Can't get access to biometric sensor:", error);
    return {};
  }
}
