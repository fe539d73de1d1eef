export { ConfigManager, GLOBAL_CONFIG_MANAGER } from './config-manager';
export type { EnvironmentConfig } from './environments';
