/*
 * Holds one subscription to the presence channel of the current visit and mirrors its members into
 * the component's state. resolveState supplies the channel's id, and a new id renews the
 * subscription. The members arrive through presenceChannelUpdateMembers, and from them
 * isNonPhysicianPresent is worked out. The host supplies the name of the channel.
 */
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { Member } from '@/platform';
import { ownChannels } from '@/realtime';
import type { User } from '@/store';

interface PresenceState {
  /** The current visit's `obfuscated_id`. */
  channelID: string | null | undefined;
  presenceChannelMembers: readonly Member[];
  isNonPhysicianPresent?: boolean;
  /** Resolved by the component that has this mixin. */
  provider?: User;
}

interface Host {
  presenceChannelGetChannelName(): string;
}

/**
 * One shared array, so that the default keeps its identity from one resolve to the next.
 */
const NOBODY: readonly Member[] = [];

/** Keeps a component on the current visit's presence channel, and tells it who else is there. */
export const PresenceChannel = mixinFactory(
  'PresenceChannel',
  ({ Parent }) =>
    class PresenceChannel extends Parent<object, PresenceState, Host> {
      declare presenceSubscription?: () => void;

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          channelID: context.selectors.getCurrentVisit(context.state)?.obfuscated_id,
          presenceChannelMembers: this.getState('presenceChannelMembers', NOBODY),
        });
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this.presenceChannelUnsubscribe();
      }

      onStateUpdated_channelID(channelID: string | undefined) {
        if (!channelID) return;
        // presenceChannelSubscribe does nothing while a subscription is held, so the old one has
        // to end first.
        this.presenceChannelUnsubscribe();
        this.presenceChannelSubscribe();
      }

      onStateUpdated_presenceChannelMembers(members: readonly Member[]) {
        const provider = this.getState('provider');
        // Members are compared by the text of their id: with provider 5, the members '5' and '9'
        // give true, while '5' alone or an empty list gives false. Until the provider is known the
        // flag is left as it was.
        if (provider)
          this.setState({ isNonPhysicianPresent: members.some(({ id }) => id !== String(provider.id)) });
      }

      presenceChannelSubscribe(): void {
        if (this.presenceSubscription || !this.getState('channelID')) return;
        // After a reload this may be the first page, which shows before the application has connected.
        this.getApp()?.initializePusher();
        this.presenceSubscription = ownChannels.presence(
          this.host.presenceChannelGetChannelName(),
          this.presenceChannelUpdateMembers,
        );
      }

      presenceChannelUnsubscribe(): void {
        this.presenceSubscription?.();
        // Cleared so that a later subscribe is not turned away, and a second call here does not
        // end the same subscription twice.
        this.presenceSubscription = undefined;
      }

      presenceChannelUpdateMembers(members: Iterable<Member>): void {
        this.setState({ presenceChannelMembers: [...members] });
      }
    },
);
