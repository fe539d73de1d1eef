/*
 * Opens the real-time connection from the configuration and brings its subscriptions in line with
 * the channels that the store's selector gives. initializePusher comes first; when the client
 * reports its connection, _onPusherConnected reads the list and updateNotificationChannels applies
 * it. The list last applied is kept and compared by identity, and a disconnect forgets it, so the
 * next connection applies its list in full.
 */
import { TOKEN_HEADER_NAME } from '@/api';
import type { ChannelClient } from '@/platform';
import {
  buildNotificationChannelConnectors,
  buildPatientChannelConnector,
  buildPracticeChannelConnector,
  getChannelSubscriptions,
  initializePusherService,
  ownChannels,
  subscribeToChannel,
  unsubscribeFromChannel,
} from '@/realtime';
import type { ChannelConnector, User } from '@/store';
import type { Channels } from '../application-types';
import { concernFactory } from '../concern';

/**
 * updateNotificationChannels neither subscribes nor leaves this one, whether or not the wanted
 * list names it.
 */
const GENERAL = 'general';

/** Owns the connection to the real-time service, and holds just the channels that the session wants. */
export const ChannelKeeper = concernFactory<Channels>(
  'ChannelKeeper',
  ({ Parent }) =>
    class ChannelKeeper extends Parent {
      declare pusher?: ChannelClient;
      declare notificationChannels?: readonly ChannelConnector[];
      declare currentPusherKey?: string;
      declare currentPusherCluster?: string;

      /** The client, once there is one. */
      getPusher<T>(
        fn?: (context: { pusher: ChannelClient; app: unknown }) => T,
      ): T | ChannelClient | undefined {
        // With a function the result is the function's, but while there is no client it isn't
        // called and the result is undefined.
        const { pusher } = this;
        return fn && pusher ? fn.call(this, { pusher, app: this }) : pusher;
      }

      initializePusher() {
        const { rareze, services } = this.configManager.getConfig();
        const { key: pusherKey = '', cluster, host } = services?.pusher ?? {};
        // A missing key has become '' above, while disconnectPusher sets the kept key to
        // undefined, so after a disconnect this check lets the next call through.
        if (pusherKey === this.currentPusherKey && cluster === this.currentPusherCluster) return;
        this.disconnectPusher();
        // Noted after the disconnect, which clears the key: the other way round, a repeated call
        // would not be recognised and would connect again.
        this.currentPusherKey = pusherKey;
        this.currentPusherCluster = cluster;
        if (!pusherKey) return;
        const service = rareze?.backendProxy || rareze?.apiEndpoint;
        const engine = this.API.rarezeAPI;
        const { url: endpoint, proxyHost } = engine.buildRequestURL(
          `https://${service?.replace(/^https:\/\//i, '')}/api/v2/pusher/auth`,
          true,
        );
        // A function and not a record, so that the token is read when the headers are asked for.
        const getHeaders = () => ({
          'X-Target-Host': proxyHost,
          // The cookie may be of a later sign-in in another tab, and some browsers keep none.
          [TOKEN_HEADER_NAME]: engine.getAuthToken(),
        });
        const options = { pusherKey, cluster, host, endpoint, getHeaders };
        this.pusher = initializePusherService.call(this, options, this._onPusherConnected);
        ownChannels.start(this.pusher);
      }

      disconnectPusher() {
        this.pusher?.disconnect();
        this.pusher = undefined;
        this.notificationChannels = undefined;
        this.currentPusherKey = undefined;
        ownChannels.start(undefined);
      }

      _onPusherConnected(client: ChannelClient) {
        // Drops the late report of a client that was replaced. After a disconnect there is no
        // client to compare with, and updateNotificationChannels stops at its own check.
        if (this.pusher && client !== this.pusher) return;
        const wanted = this.store.selectors.getNotificationChannels(this.store.getState());
        if (wanted !== this.notificationChannels) this.updateNotificationChannels(wanted);
      }

      /** The channels of the person and the dependants, then those of their practices. */
      collectAllPusherNotificationChannelsForUser(user: User | undefined): ChannelConnector[] {
        if (!user) return [];
        const { selectors, getState } = this.store;
        const people = [user, ...selectors.getDependents(getState(), user)];
        // Collected person by person: a user in practices a and b with a dependant in b gives a,
        // b, b.
        const practices = people
          .flatMap((person) => person.practice_handles ?? [])
          .map((handle) => ({ handle }));
        return [
          ...buildNotificationChannelConnectors('notification_channel', buildPatientChannelConnector, people),
          ...buildNotificationChannelConnectors(
            'handle',
            buildPracticeChannelConnector,
            practices,
            (handle) => `${handle}_notification_channel`,
          ),
        ];
      }

      /** Subscribes what is wanted and missing, and leaves what isn't wanted any more. */
      updateNotificationChannels(wanted: readonly ChannelConnector[]) {
        const { pusher } = this;
        // The next connection brings it up to date.
        if (pusher?.connection.state !== 'connected') return;
        // Noted only past the check above, so a new list that comes while offline still differs
        // from the noted one and is applied on connecting.
        this.notificationChannels = wanted;
        for (const { channel: channelName, channelType } of wanted) {
          if (channelName !== GENERAL) subscribeToChannel.call(this, { channelName, channelType, pusher });
        }
        const names = new Set([GENERAL, ...wanted.map(({ channel }) => channel)]);
        // With general, a and b subscribed and b and c wanted, the loop above handles b and c, and
        // only a is left here.
        for (const channelName of getChannelSubscriptions({ pusher })) {
          if (!names.has(channelName)) unsubscribeFromChannel({ channelName, pusher });
        }
      }
    },
);
