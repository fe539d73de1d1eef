import { getPageHost, isLoopbackPage, type MapTiles, type VideoSettings } from '@/platform';
import { DEPLOYMENTS, type Deployment, type EnvironmentName } from './deployments';

/** Hosts and keys of one environment. Every service's address and key is read from here. */
export interface EnvironmentConfig {
  rareze: {
    /** A host name: the service's REST API, its web UI under /ui and its links under /r and /go. */
    apiEndpoint: string;
    /** Used in place of `apiEndpoint` when it is set. */
    backendProxy?: string;
    /** The address in a patient's recommendation; by default the service's own. */
    shareURL?: string;
    /** Sent with every request to the service. */
    headers?: Record<string, string>;
  };
  codePush: Record<'android' | 'ios', { deploymentKey?: string }>;
  services: {
    rareze: {
      mimic: { signInURL: string };
      alerts: { url?: string };
      /** The domain of the addresses that stand in for patients without one. */
      noEmailDomain: string;
    };
    vozeza: { host: string; apiVersion: number };
    /** `apiKey` for practices that take real payments, `altApiKey` for all others. */
    stripe: { host: string; apiKey?: string; altApiKey?: string };
    /** The channels' own cluster is used unless a host is named. */
    pusher: { key?: string; cluster?: string; host?: string };
    googleMaps: { host: string; apiKey: string[] };
    /** Without an address, maps show their markers on a plain ground. */
    mapTiles: MapTiles;
    /** Without a project and a key no faults are reported. */
    airbrake: { host?: string; projectID?: number; apiKey?: string };
    ipLocation?: { url: string };
    video?: VideoSettings;
  };
  /** The address of the picture behind sign-in pages, for practices without one; by default one of our own. */
  signInPicture?: string;
  /** Whose application this is when the build has no branding; without it a person's own practice shows. */
  practiceHandle?: string;
  /** The components that hand over to the web UI; absent: all that can. */
  webUI?: { pages: string[] };
}

const variables: Record<string, string | undefined> = import.meta.env ?? {};

/** A deployment's own value: VITE_ and the name, as the build found it in its environment. */
const setting = (name: string) => variables[`VITE_${name}`] || undefined;

/** An environment that is deployed: its hosts are VITE_ACCEPTANCE_API_HOST and the like. */
function deployed(environment: EnvironmentName): EnvironmentConfig {
  const { keys, faults, cluster }: Deployment = DEPLOYMENTS[environment];
  const name = environment.toUpperCase();
  const api = setting(`${name}_API_HOST`) ?? '';
  return {
    rareze: { apiEndpoint: api, shareURL: setting('SHARE_URL') },
    signInPicture: setting('SIGN_IN_PICTURE_URL'),
    codePush: {
      android: { deploymentKey: setting(`${keys}_UPDATE_KEY_ANDROID`) },
      ios: { deploymentKey: setting(`${keys}_UPDATE_KEY_IOS`) },
    },
    services: {
      rareze: {
        mimic: { signInURL: setting(`${name}_SIGN_IN_URL`) ?? `https://${api}/api/v3/users/sign_in` },
        alerts: { url: setting(`${name}_ALERTS_URL`) },
        noEmailDomain: setting('NO_EMAIL_DOMAIN') ?? 'patients.invalid',
      },
      vozeza: { host: setting(`${name}_VAULT_HOST`) ?? '', apiVersion: 1 },
      stripe: {
        host: 'https://api.stripe.com/v1',
        apiKey: setting('CARDS_LIVE_KEY'),
        altApiKey: setting('CARDS_TEST_KEY'),
      },
      pusher: { key: setting(`${keys}_CHANNEL_KEY`), cluster },
      googleMaps: {
        host: 'https://maps.googleapis.com/maps/api',
        apiKey: [setting('MAPS_KEY') ?? ''],
      },
      mapTiles: { url: setting('MAP_TILES_URL'), credit: setting('MAP_TILES_CREDIT') },
      airbrake: {
        projectID: Number(setting(`${faults}_FAULTS_PROJECT`)) || undefined,
        apiKey: setting(`${faults}_FAULTS_KEY`),
      },
    },
  };
}

/** The local service answers for all outside services, on the host that the page came from. It takes any key. */
function local(): EnvironmentConfig {
  const host = getPageHost() || 'localhost';
  const key = 'local';
  // A host name of its own has cookies of its own, so the front desk's window keeps its session.
  const checkIn = isLoopbackPage()
    ? `http://check-in.localhost${/:\d+$/.exec(host)?.[0] ?? ''}`
    : `https://${host}`;
  return {
    rareze: { apiEndpoint: host },
    codePush: { android: { deploymentKey: key }, ios: { deploymentKey: key } },
    services: {
      rareze: {
        mimic: { signInURL: `${checkIn}/api/v3/users/sign_in` },
        alerts: { url: `https://${host}/alerts/rareze-alerts.json` },
        noEmailDomain: 'patients.invalid',
      },
      vozeza: { host: `https://${host}/vault`, apiVersion: 1 },
      stripe: { host: `https://${host}/cards/v1`, apiKey: key, altApiKey: key },
      pusher: { key, host },
      googleMaps: { host: `https://${host}/maps/api`, apiKey: [key] },
      mapTiles: { url: `https://${host}/maps/tiles/{z}/{x}/{y}` },
      airbrake: { host: `https://${host}`, projectID: 1, apiKey: key },
      ipLocation: { url: `https://${host}/maps/location` },
      video: { localRoom: `wss://${host}/room` },
    },
    practiceHandle: 'harbor',
    webUI: { pages: ['ChoosePatientPage', 'VisitConfirmationPage'] },
  };
}

const environments = Object.keys(DEPLOYMENTS) as EnvironmentName[];
const isLocal = (name: EnvironmentName) => name === 'devtest' && !setting('DEVTEST_API_HOST');
const environmentConfigs = Object.fromEntries(
  environments.map((name) => [name, isLocal(name) ? local() : deployed(name)]),
);

/** Nothing for a name that is not in the table. */
export const findEnvironment = (name: string): EnvironmentConfig | undefined =>
  Object.hasOwn(environmentConfigs, name) ? environmentConfigs[name] : undefined;
