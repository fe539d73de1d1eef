/*
 * Draws the button at the end of a visit's row and runs what its menu offers. A press either goes
 * to the row's owner through onPress or toggles the menu, depending on the visit and on whether
 * the row is selected. Menu entries open a dialog, run a named action or select the row. The
 * dialogs for resending and starting bring the menu back when they are dismissed, and both actions
 * update the service before they report or store success.
 */
import type { ReactNode } from 'react';
import { IconButton, LoadingSpinner, type MenuItem, PopupMenu } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleValue,
  type Values,
  View,
} from '@/framework';
import { isVisitComplete, isVisitScheduled, type Visit } from '@/store';
import { changeVisitState } from '../../actions/change-visit-state';
import { storeVisitChanges } from '../../actions/store-visit-changes';
import { CopyVisitLinkButton } from '../copy-visit-link-button/copy-visit-link-button';
import { JOIN_PAGE_PATH } from '../join-link';
import { ResendVisitInvitationModal } from '../resend-visit-invitation-modal';
import { StartVisitModal } from '../start-visit-modal/start-visit-modal';
import { visitRowMoreLessButtonStyles } from './visit-row-more-less-button-styles';

interface VisitRowMoreLessButtonProps {
  visit: Visit;
  /**
   * Decides both the icon and caption, "less" or "more", and whether a press skips the menu.
   */
  isVisitSelected?: boolean;
  /**
   * Puts a spinner in place of the button; a menu that is already open stays.
   */
  isVisitLoading?: boolean;
  /** The segment that lists the row. */
  currentSegmentID?: number;
  /** Selects the row, or lets go of it. */
  onPress?: Handler<{ event?: unknown; visit: Visit }>;
  containerStyle?: StyleValue;
  /**
   * Styles the button's own caption; the menu's entries take itemCaption instead.
   */
  captionStyle?: StyleValue;
}

interface VisitRowMoreLessButtonState {
  setAsReadyEnabled: boolean;
  isWaitingTab: boolean;
  openPopupMenu: boolean;
}

const MENU_POSITION = { right: 'right', bottom: 'top' };

/** The last control of a row: selects it or lets go of it, or opens the menu of a visit that is yet to end. */
export const VisitRowMoreLessButton = componentFactory(
  'VisitRowMoreLessButton',
  ({ Parent }) =>
    class VisitRowMoreLessButton extends Parent<VisitRowMoreLessButtonProps, VisitRowMoreLessButtonState> {
      static override styleSheet = visitRowMoreLessButtonStyles;

      override resolveState(context: ResolveContext<VisitRowMoreLessButtonProps>): Values {
        const { state, selectors, props } = context;
        // openPopupMenu is given on the first resolution alone. If it were given on later ones
        // too, any change in the store could shut a menu that the user has just opened.
        return this.own(
          super.resolveState(context),
          {
            setAsReadyEnabled: selectors.getPracticePreferenceValue(
              state,
              'set_patient_status_ready_enabled',
            ),
            isWaitingTab: selectors.getQueue(state)?.id === props.currentSegmentID,
          },
          context.initial && { openPopupMenu: false },
        );
      }

      /**
       * Once the row is selected, a press on the button lets go of the row and no longer toggles
       * the menu, so an open menu has to be closed here.
       */
      onPropUpdated_isVisitSelected(isSelected: boolean | undefined) {
        if (isSelected) this._closeMenu();
      }

      _openMenu() {
        this.setState({ openPopupMenu: true });
      }

      _closeMenu() {
        this.setState({ openPopupMenu: false });
      }

      /**
       * Shared by the button and the "see more" entry. The owner of the row decides whether this
       * selects or deselects; nothing is changed here.
       */
      _select(event: unknown): unknown {
        return this.callProvidedCallback('onPress', { event, visit: this.props.visit });
      }

      onPress({ event }: { event: unknown }): unknown {
        const { isVisitSelected, visit } = this.props;
        // A complete visit has no menu, so its first press selects the row at once. For other
        // visits the way to select is the "see more" entry.
        if (isVisitSelected || isVisitComplete(visit)) return this._select(event);
        return this.setState({ openPopupMenu: !this.state.openPopupMenu });
      }

      /**
       * Cancelling leads back to the menu from which the dialog was opened.
       */
      onResendInvitationClick() {
        this.pushModal(<ResendVisitInvitationModal visit={this.props.visit} onCancel={this._openMenu} />);
      }

      onStartVisitClick() {
        const { visit } = this.props;
        // Denying reopens the menu, while confirming runs the named action, whose progress
        // getMenuItems reads through isWaiting.
        this.pushModal(
          <StartVisitModal
            visit={visit}
            onDeny={this._openMenu}
            // The runner shows a failure, and the modal closes all the same.
            onConfirm={({ notifyPatient }) =>
              this.runNamedAction('startScheduledVisit', visit, Boolean(notifyPatient)).catch(() => {})
            }
          />,
        );
      }

      /**
       * Starts the visit first and tells the patient second, so nobody is invited to a visit that
       * failed to start. The two steps are not undone together: if the message fails, the visit
       * remains started and the error speaks of the notification alone.
       */
      async startScheduledVisitAction(visit: Visit, notifyPatient: boolean): Promise<void> {
        const { id: visitID, practice_id, patient_id } = visit;
        // The service's answer is dropped, so changeVisitState gets undefined from a successful
        // call.
        const send = async () => {
          await this.rarezeAPI('startVisit', { visitID });
          return undefined;
        };
        // Any failure in changing the state, not just that of the request, becomes the one
        // translated message, and the code below is not reached.
        await changeVisitState(this, visit, 'start', send).catch(() => {
          throw new Error(this.langTerm('start_visit_error'));
        });
        // Without a notification the work ends here, with a message that speaks of the start
        // alone.
        if (!notifyPatient) {
          this.showToastSuccess(this.langTerm('successfully_started_the_visit'));
          return;
        }
        // Read from the store when needed, as the visit carries just the practice's id. The handle
        // goes into the link on which the patient joins, and is undefined if the practice is not
        // loaded.
        const practice = this.getStore(({ state, selectors }) => selectors.getPractice(state, practice_id));
        const clientURL = this.buildHostURL({ path: JOIN_PAGE_PATH, practiceHandle: practice?.handle });
        await this.rarezeAPI('notifyAttendee', { visitID, attendeeID: patient_id!, clientURL }).catch(() => {
          throw new Error(this.langTerm('start_visit_notification_error'));
        });
        this.showToastSuccess(this.langTerm('start_visit_success'));
      }

      /**
       * The same patch goes to the service and then to the store. A failed request throws before
       * the store is touched, so the row never shows a readiness that the service refused.
       */
      async setAsReadyAction(visit: Visit): Promise<void> {
        const patch = { patient_status: 'ready' };
        await this.rarezeAPI('updateVisit', { visitID: visit.id, patch });
        await storeVisitChanges(this.getStore(), visit, patch);
      }

      /**
       * Builds the entries anew on each render, so disabled flags and the spinner follow the visit
       * and the running action. Entries that do not apply are false and keep their place in the
       * list.
       */
      getMenuItems(): (MenuItem | false)[] {
        const { visit } = this.props;
        const { isWaitingTab, setAsReadyEnabled } = this.state;
        // While the visit is being started, a spinner stands where the start entry was, which also
        // prevents a second start from this menu.
        const isStarting = this.isWaiting('startScheduledVisit');
        // Inviting and copying the link are disabled for a scheduled visit, which is offered the
        // start entry instead.
        const isScheduled = isVisitScheduled(visit);
        const captionStyle = this.style('itemCaption');
        const items: (MenuItem | false)[] = [
          {
            caption: this.langTerm('resend_invitation'),
            disabled: isScheduled,
            onPress: this.onResendInvitationClick,
          },
          {
            caption: this.langTerm('copy_visit_link'),
            disabled: isScheduled,
            // The button in the entry closes the menu, once the link is copied.
            onPress: () => false,
            // Draws a button of its own in place of the usual caption. It has to be told about the
            // disabled state separately, and it closes the menu on success.
            renderItem: () => (
              <CopyVisitLinkButton visit={visit} disabled={isScheduled} onSuccess={this._closeMenu} />
            ),
          },
          isStarting && { disabled: true, renderItem: () => <LoadingSpinner size="tiny" /> },
          isScheduled &&
            !isStarting && {
              caption: this.langTerm('start_visit'),
              onPress: this.onStartVisitClick,
            },
          isWaitingTab &&
            setAsReadyEnabled && {
              caption: this.langTerm('set_as_ready'),
              disabled: visit.patient_status === 'ready',
              // The runner shows a failure, and the menu stays for another try.
              onPress: () => this.runNamedAction('setAsReady', visit).catch(() => false),
            },
          { caption: this.langTerm('see_more'), onPress: this._select },
        ];
        // False entries pass through untouched; the others get the caption style last, so it
        // overrides one set on an entry.
        return items.map((item) => item && { ...item, captionStyle });
      }

      override render(): ReactNode {
        const { isVisitSelected, isVisitLoading, containerStyle, captionStyle, testID } = this.props;
        // This box is what the menu is anchored to. It encloses the spinner as well as the button,
        // so the anchor exists in both cases.
        return (
          <View ref={this.captureReference('anchor')} style={this.style('anchor', containerStyle)}>
            {isVisitLoading ? (
              <LoadingSpinner size="tiny" />
            ) : (
              <IconButton
                icon={isVisitSelected ? 'fal-fa-sign-out' : 'fal-fa-ellipsis'}
                caption={this.langTerm(isVisitSelected ? 'less' : 'more')}
                size={this.styleProp<number>('MORE_ROW_ICON_SIZE')}
                iconContainerStyle={this.style('icon')}
                captionStyle={captionStyle}
                eventID="more"
                testID={testID}
                onPress={this.onPress}
              />
            )}
            {this.state.openPopupMenu && (
              <PopupMenu
                anchor={this.getReference('anchor')}
                anchorPosition={MENU_POSITION}
                hasArrow={false}
                renderInline={false}
                containerStyle={this.style('menu')}
                items={this.getMenuItems()}
                onClose={this._closeMenu}
              />
            )}
          </View>
        );
      }
    },
);
