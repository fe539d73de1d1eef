export interface Deployment {
  /** Whose update and channel keys it uses: VITE_PRODUCTION_CHANNEL_KEY and the like. */
  keys: string;
  /** Whose project its faults are reported to. */
  faults: string;
  cluster?: string;
}

/** The environments that a build can be for. The build itself reads this, too, to check its settings. */
export const DEPLOYMENTS = {
  production: { keys: 'PRODUCTION', faults: 'PRODUCTION' },
  devtest: { keys: 'DEVTEST', faults: 'DEVTEST', cluster: 'mt1' },
  acceptance: { keys: 'ACCEPTANCE', faults: 'ACCEPTANCE', cluster: 'mt1' },
  beta: { keys: 'BETA', faults: 'BETA', cluster: 'mt1' },
  poc: { keys: 'POC', faults: 'ACCEPTANCE', cluster: 'mt1' },
  production32: { keys: 'PRODUCTION', faults: 'PRODUCTION' },
  devtest32: { keys: 'DEVTEST', faults: 'DEVTEST', cluster: 'mt1' },
  acceptance32: { keys: 'ACCEPTANCE', faults: 'ACCEPTANCE', cluster: 'mt1' },
} satisfies Record<string, Deployment>;

export type EnvironmentName = keyof typeof DEPLOYMENTS;
