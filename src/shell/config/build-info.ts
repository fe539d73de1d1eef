import { version } from '../../../package.json';

const variables: Record<string, string | undefined> = import.meta.env ?? {};
const deploymentConfig = variables['VITE_ENVIRONMENT'] || 'devtest';

/** What was built, when, by whom and for which environment. */
export const BuildInfo = Object.freeze({
  deploymentPlatform: 'Android',
  deploymentTarget: deploymentConfig.charAt(0).toUpperCase() + deploymentConfig.slice(1),
  /** The environment that the application starts in. */
  deploymentConfig,
  deploymentTargetVersion: version,
  version,
  buildTime: variables['VITE_BUILD_TIME'] ?? '',
  builtBy: variables['VITE_BUILT_BY'] ?? '',
  tag: `${deploymentConfig}-${version}`,
  hash: variables['VITE_BUILD_HASH'] ?? '',
});
