export { BuildInfo } from './build-info';
export { type Config, ConfigManager, GLOBAL_CONFIG_MANAGER } from './config-manager';
export { type EnvironmentConfig, type EnvironmentName, environmentConfigs } from './environments';
