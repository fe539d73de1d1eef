/*
 * Shows a success heading and one sentence with a single button, either as a dialog or inline in a
 * page. The heading is part of the content and takes its text from getDialogName, so the dialog's
 * name and the visible heading can't drift apart.
 */
import { AdvancedText, AlertModal, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import { visitNotificationPreferencesModalStyles } from './visit-notification-preferences-modal-styles';

/** Tells a patient that the request has reached the provider. */
export const VisitNotificationPreferencesModal = componentFactory(
  'VisitNotificationPreferencesModal',
  ({ Parent }) =>
    class VisitNotificationPreferencesModal extends Parent {
      static override styleSheet = visitNotificationPreferencesModalStyles;
      static override defaultProps = { title: '', closeButton: true };

      /**
       * Inline there is no title bar, but the heading from getContent still appears.
       */
      override renderTitleBar(args: Parameters<AlertModal['renderTitleBar']>[0]) {
        return this.props.inline ? null : super.renderTitleBar(args);
      }

      override getButtons(): readonly ModalButtonEntry[] {
        // Only the button's details are given here; AlertModal's own getButtons makes the list
        // from them.
        return super.getButtons({
          caption: this.langTerm('okay'),
          testID: 'visitNotificationPreferencesModalConfirm',
          actionable: true,
        });
      }

      override getDialogName() {
        return this.langTerm('success', '{term}!');
      }

      /**
       * The style names 'title' and 'description' must match keys of the style sheet.
       */
      override getContent() {
        return (
          <>
            <AdvancedText style={this.style('contentText', 'title')} role="heading">
              {this.getDialogName()}
            </AdvancedText>
            <AdvancedText style={this.style('contentText', 'description')}>
              {this.langTerm('visit_submitted_and_provider_has_been_notified')}
            </AdvancedText>
          </>
        );
      }
    },
  { parent: AlertModal },
);
