/*
 * Provides the two dialogs used when notification channels are edited: one asks for the kind of a
 * new channel, the other asks what becomes of a channel that is switched off. Neither changes a
 * channel itself. Each reports the choice through callbacks in its properties, and the layout
 * comes from the parent modals.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  CLOSE_RESULT,
  ConfirmModal,
  confirmModalStyles,
  type ModalButtonEntry,
  OptionsModal,
} from '@/app/kit';
import { componentFactory, type Handler, rarezeStyleFactory } from '@/framework';
import { CHANNEL_KINDS, type ChannelKind } from './channel-entries';

/**
 * Sets the order of the choices. The const assertion keeps each kind a literal, which lets it
 * index CHANNEL_KINDS for the icon.
 */
const KIND_OPTIONS = [
  { kind: 'email', eventID: 'selectEmail', term: 'via_email' },
  { kind: 'voice', eventID: 'selectPhone', term: 'via_phone' },
  { kind: 'sms', eventID: 'selectSMS', term: 'via_sms' },
] as const;

/** Asks of which kind a new channel is. */
export const NotificationTypeModal = componentFactory(
  'NotificationTypeModal',
  ({ Parent }) =>
    class NotificationTypeModal extends Parent<{ onSelect?: Handler<[kind: ChannelKind]> }> {
      /**
       * The chosen kind travels only through the callback, which runs before the modal closes. The
       * close result is "denied" even after a choice, so a caller must not read it as a
       * cancellation.
       */
      onSelect(kind: ChannelKind): unknown {
        this.callProvidedCallback('onSelect', [kind]);
        return this.close({ result: CLOSE_RESULT.denied });
      }

      override getOptions() {
        return KIND_OPTIONS.map(({ kind, eventID, term }) => ({
          eventID,
          icon: CHANNEL_KINDS[kind].icon,
          caption: this.langTerm(term),
          onPress: () => this.onSelect(kind),
        }));
      }
    },
  { parent: OptionsModal },
);

const disableNotificationModalStyles = rarezeStyleFactory(
  (theme) => ({
    notification: {
      ...theme.FONT_SEMIBOLD,
      color: theme.MAIN_COLOR,
      textAlign: 'center',
      paddingTop: theme.DEFAULT_PADDING * 0.5,
    },
  }),
  confirmModalStyles,
);

interface DisableNotificationModalProps {
  /** The channel's number or address. */
  notification: string;
  onRemove?: Handler;
  onDisable?: Handler;
}

/** Asks whether a channel that was switched off is kept. */
export const DisableNotificationModal = componentFactory(
  'DisableNotificationModal',
  ({ Parent }) =>
    class DisableNotificationModal extends Parent<DisableNotificationModalProps> {
      static override styleSheet = disableNotificationModalStyles;

      /**
       * Replaces the parent's buttons with two, neither of which is a plain confirmation: each has
       * its own callback.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('remove'),
            testID: 'notificationModalRemove',
            onPress: () => this.callProvidedCallback('onRemove'),
          },
          {
            caption: this.langTerm('disable'),
            testID: 'notificationModalDisable',
            onPress: () => this.callProvidedCallback('onDisable'),
          },
        ];
      }

      /**
       * Passes the arguments on untouched and adds the number or address below the parent's
       * message. Their type is taken from ConfirmModal, so it follows any change of that
       * signature.
       */
      override renderMessage(...args: Parameters<ConfirmModal['renderMessage']>): ReactNode {
        return (
          <>
            {super.renderMessage(...args)}
            <AdvancedText style={this.style('notification')}>{this.props.notification}</AdvancedText>
          </>
        );
      }
    },
  { parent: ConfirmModal },
);
