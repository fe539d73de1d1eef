import { defineRWProperty, extend } from '@/utils';
import { BuildInfo } from './build-info';
import { type EnvironmentConfig, findEnvironment } from './environments';

/** The record that every service's address and key is read from, with what the running application adds. */
export interface Config extends Partial<EnvironmentConfig> {
  build: typeof BuildInfo;
  environment: string;
  [entry: string]: unknown;
}

type Entries = Readonly<Record<string, unknown>>;

export class ConfigManager {
  declare selectedConfig: string;
  declare userConfig: Entries;
  declare oldUserConfig: Entries | undefined;
  declare oldSelectedConfig: string | undefined;
  declare cachedConfig: Config;

  constructor(environment?: string) {
    const fields = {
      selectedConfig: environment || BuildInfo.deploymentConfig || 'devtest',
      userConfig: {},
      oldUserConfig: undefined,
      oldSelectedConfig: undefined,
      cachedConfig: {},
    };
    // Not enumerable, so that listing or copying the manager exposes no keys.
    for (const [name, value] of Object.entries(fields)) defineRWProperty(this, name, value);
  }

  /** The same record until the environment or an entry changes. */
  getConfig(): Readonly<Config> {
    const { selectedConfig, userConfig } = this;
    if (userConfig === this.oldUserConfig && selectedConfig === this.oldSelectedConfig) {
      return this.cachedConfig;
    }
    this.oldUserConfig = userConfig;
    this.oldSelectedConfig = selectedConfig;
    this.cachedConfig = {
      ...findEnvironment(selectedConfig),
      build: BuildInfo,
      ...userConfig,
      environment: selectedConfig,
    };
    return this.cachedConfig;
  }

  getDefaultConfigEnvironment(): string {
    return BuildInfo.deploymentConfig;
  }

  /** The selected environment, or selects another one; an unknown name changes nothing. */
  configEnvironment(): string;
  configEnvironment(name: string): Readonly<Config> | undefined;
  configEnvironment(name?: string): unknown {
    if (name === undefined) return this.selectedConfig;
    if (!findEnvironment(name)) {
      console.log(`Unknown config ${name}`);
      return undefined;
    }
    this.selectedConfig = name;
    return this.getConfig();
  }

  /** Puts entries in the place of those of the same names: nothing of a person stays when another one signs in. */
  setEntries(entries: Entries): void {
    this.userConfig = { ...this.userConfig, ...entries };
  }

  /** Merges records over the entries that the running application has added so far. */
  updateConfig(...records: object[]): Readonly<Config> {
    this.userConfig = extend(true, {}, this.userConfig, ...records);
    return this.getConfig();
  }
}

export const GLOBAL_CONFIG_MANAGER = new ConfigManager();
