import type { Practice } from '../../store';

/** With a password, a token or a device's key. */
export const DEFAULT_LOGIN_TYPE = 'DEFAULT_LOGIN_TYPE';
/** At the practice's own identity provider. */
export const AZADB2C_LOGIN_TYPE = 'AZADB2C_LOGIN_TYPE';

type Provider = NonNullable<Practice['azadb2c_providers']>[number];

/** The identity provider that a practice signs its people in with, if it has one. */
export function getAzadb2cProvider(practice: Practice | null | undefined): Provider | undefined {
  const provider = practice?.azadb2c_providers?.find(({ is_default }) => is_default);
  return provider?.status === 'active' ? provider : undefined;
}
