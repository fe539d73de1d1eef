/*
 * Gives a visit's row its data, its permissions and its reactions to presses, and leaves most of
 * the drawing to the class built on it. resolveState gathers records and preference flags from the
 * store, and getAllowances condenses them with the props into the answers that decide which
 * controls appear. The press handlers run their work through _act, which admits one action at a
 * time, and most end in a callback given by the list. Reassignment is carried out here instead: a
 * modal picks the provider, the change is made, and the list hears of it when the closing notice
 * is dismissed.
 */
import type { ReactNode } from 'react';
import { GenericRow, type GenericRowProps, type IconButtonProps, type RowPress } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import type { PageName } from '@/navigation';
import {
  isDependentUser,
  isHistoricalVisit,
  isPatientUser,
  isProviderUser,
  isVisitImpending,
  type PreferenceName,
  type User,
  type Visit,
  type VisitType,
} from '@/store';
import { reassignVisit } from '../../actions/change-visit-state';
import { storeVisitChanges } from '../../actions/store-visit-changes';
import { PatientReassignedModal } from '../../reassigning/patient-reassigned-modal';
import type { Reassignment } from '../../reassigning/provider-choice';
import { ReassignToProviderModal } from '../../reassigning/reassign-to-provider-modal/reassign-to-provider-modal';
import { ReassignToProviderModalOld } from '../../reassigning/reassign-to-provider-modal-old';
import type { ChartFacts, RowAllowances } from './row-rules';

export interface VisitPress {
  event?: unknown;
  visit: Visit;
}

/**
 * isSelected is the row's state before the press, so the list can tell a press on an open visit
 * from one on a closed visit.
 */
export interface VisitSelection extends VisitPress {
  isSelected?: boolean;
}

export interface VisitTabRequest extends VisitPress {
  /** The side bar's tab. */
  tab: 'chat' | 'chart';
  /** The page that shows the same on a phone. */
  page: PageName;
}

/**
 * The array's order is the order on screen. The name picks the renderer and also serves as React
 * key, so a name may occur once in a list.
 */
export interface VisitRowColumn {
  name: 'avatar' | 'patientDetails' | 'patientStatus' | 'visitDetails' | 'actions' | 'notifications';
  containerStyle?: StyleInput;
  /**
   * A hidden column is dropped from the row, but its isBelowDetails still counts when the
   * patient's details are drawn.
   */
  isHidden?: boolean;
  /** For want of room it stands below the patient's details, as on a phone. */
  isBelowDetails?: boolean;
  /** For the list's header. */
  headerCaption?: string;
}

/** A control is offered only when its callback is given. Keep lists and callbacks the same, or the row redraws. */
export interface VisitRowProps extends GenericRowProps {
  visit: Visit;
  /** The viewer is a patient. */
  isPatient?: boolean;
  /** Shows the visit's patient even to a patient. */
  forcePatientView?: boolean;
  isSelected?: boolean;
  /** The selected visit is still being loaded. */
  isLoading?: boolean;
  /** Presses on the row are ignored. */
  waiting?: boolean;
  showWaitingTime?: boolean;
  displayJoinedAtTime?: boolean;
  showReassignButton?: boolean;
  /** The row stands in a segment of the managed waiting room. */
  waitingRoomManagement?: boolean;
  rowColumns?: readonly VisitRowColumn[];
  currentSegmentID?: number;
  /** Offers what a patient does with a coming visit. */
  isUpcoming?: boolean;
  /** Drawn as a patient's card. */
  newUpcomingVisit?: boolean;
  onSelect?: Handler<VisitSelection>;
  /** Asked before More or Less selects the row; false stops that. */
  onMore?: Handler<VisitSelection>;
  onStart?: Handler<VisitPress>;
  onDecline?: Handler<VisitPress>;
  onDownload?: Handler<VisitPress>;
  onReSchedule?: Handler<VisitPress>;
  onEdit?: Handler<VisitPress>;
  onConfirm?: Handler<VisitPress>;
  onOpenSideBarToTab?: Handler<VisitTabRequest>;
  /**
   * Called with true after the notice of a reassignment is closed, whether or not the store still
   * had to be changed by then.
   */
  onRequeueVisit?: Handler<[isReassigned: boolean]>;
}

/** Hundreds of rows resolve this at each change of the store: it holds only stored records and flags. */
interface VisitRowState extends ChartFacts {
  visitType?: VisitType;
  provider?: User;
  patient?: User;
  downloadsDisabled: boolean;
  isWaitingRoom: boolean;
  /**
   * Taken from the route's page. The method isVisitHistory() reads the side bar's sub-mode
   * instead, so the two can differ.
   */
  isVisitHistory: boolean;
  isAppointmentsTab: boolean;
  /**
   * True for a viewer who is no patient. For a patient the visit type's preference decides, with
   * true as the fallback.
   */
  isPatientCancelable: boolean;
  sidebarSubMode?: string;
  chatEnabled: boolean;
  reassignInWaitingRoomEnabled: boolean;
  liveStatusFeature: boolean;
  showExpiredVisitFeatureFlagEnabled: boolean;
  availabilityFilteringEnabled: boolean;
}

/**
 * These callbacks take a plain VisitPress, so _forward can serve them all by name. The others
 * carry more fields or a different argument and are called on their own.
 */
type Forwarded = 'onStart' | 'onDecline' | 'onDownload' | 'onReSchedule' | 'onEdit' | 'onConfirm';

/** What a visit's row knows and does. It hands its actions to its list, all but the reassignment. */
export const VisitRowBase = componentFactory(
  'VisitRowBase',
  ({ Parent }) =>
    class VisitRowBase extends Parent<VisitRowProps, VisitRowState> {
      /**
       * Derives selected from isSelected as a strict boolean. It comes after the spread, so it
       * wins over a selected that the list may have passed.
       */
      override resolveProps(...args: Parameters<GenericRow['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        return { ...props, selected: Boolean(props.isSelected) };
      }

      override resolveState(context: ResolveContext<VisitRowProps>): Values {
        const { state, selectors } = context;
        const { visit } = context.props;
        const visitType = selectors.getVisitType(state, visit.visit_type_id);
        const provider = selectors.getVisitProvider(state, visit);
        const currentUser = selectors.getCurrentUser(state);
        const page = state.ui.currentRoute?.page;
        // An undefined preference reads as off.
        const isOn = (name: PreferenceName) => Boolean(selectors.getPracticePreferenceValue(state, name));
        // Looked up for this visit's type and provider, unlike isOn, which asks for the whole
        // practice. The fallback differs by use: cancelling starts from true, chat from false.
        const typeAllows = (name: string, fallback: boolean) =>
          Boolean(selectors.getVisitTypePreference(state, name, fallback, provider, visit.visit_type_id));
        // Asked for the signed-in user, not for the visit's provider. Without a membership the
        // optional access below makes isCosigner false.
        const membership = selectors.getVisitTypeMembershipFromVisitTypeAndProvider(
          state,
          visitType,
          currentUser,
        );
        return this.own(super.resolveState(context), {
          visitType,
          provider,
          patient: selectors.getVisitPatient(state, visit),
          currentUser,
          downloadsDisabled: Boolean(selectors.getDownloadSummaryIsDisabled(state)),
          isWaitingRoom: page === 'WaitingRoomPage',
          isVisitHistory: page === 'VisitHistoryPage',
          isAppointmentsTab: state.ui.intentParams['areaMode'] === 'appointments',
          isPatientCancelable:
            !isPatientUser(currentUser) || typeAllows('scheduled_visits_cancelable_for_patients', true),
          sidebarSubMode: selectors.getCurrentSidebarSubMode(state),
          chatEnabled: typeAllows('chat_enabled', false),
          reassignInWaitingRoomEnabled: isOn('reassign_in_waiting_room'),
          liveStatusFeature: isOn('feature_flag_waiting_room_live_status'),
          showExpiredVisitFeatureFlagEnabled: isOn('feature_flag_display_expired_visits'),
          isChartingEnabled: isOn('charting_enabled'),
          cosignatureEnabled: Boolean(selectors.getCurrentPractice(state)?.cosignature_enabled),
          availabilityFilteringEnabled: isOn('feature_flag_availability_filtering_in_reassign'),
          isCosigner: membership?.cosignature === 'is_cosigner',
        });
      }

      /** The person whom the row is about. */
      getVisitUser(): User | undefined {
        // A patient sees the provider and anybody else sees the patient, unless forcePatientView
        // turns the patient's row round. The result may be undefined, so callers must read it with
        // optional access.
        const { isPatient, forcePatientView } = this.props;
        return isPatient && !forcePatientView ? this.state.provider : this.state.patient;
      }

      renderAvatar(testID?: string): ReactNode {
        const user = this.getVisitUser();
        return (
          <UserAvatar
            user={user}
            size="small"
            icon={isDependentUser(user) ? 'fas-fa-users' : undefined}
            displayOnlineIndicator={this.props.waitingRoomManagement && this.state.isWaitingRoom}
            visitID={this.props.visit.id}
            testID={testID}
          />
        );
      }

      /**
       * Turns props and state into the answers that getRowActions chooses controls by. Some fields
       * can be undefined instead of false, since && hands on its operand: with the preference on
       * and no showReassignButton, canReassign is undefined. Test them for truth, not against
       * false.
       */
      getAllowances(): RowAllowances {
        const { props, state } = this;
        return {
          isMobileView: this.isMobileView,
          isUpcoming: props.isUpcoming,
          isInSegment: props.waitingRoomManagement,
          showsExpired: state.showExpiredVisitFeatureFlagEnabled,
          canReassign:
            state.reassignInWaitingRoomEnabled && props.showReassignButton && !state.isAppointmentsTab,
          // The service refuses everybody else, such as a visit manager.
          canStart: Boolean(props.onStart) && (props.isPatient || isProviderUser(state.currentUser)),
          isOwn: state.currentUser?.id === props.visit.preferred_physician_id,
          canCancel: Boolean(props.onDecline) && state.isPatientCancelable,
          canReschedule: Boolean(props.onReSchedule),
          canDownload: Boolean(props.onDownload),
        };
      }

      /**
       * A visit that is not historical counts as soon as it has a chat session, even with no
       * message yet, so that its chat can be opened. A historical one needs a message count too:
       * with a session and a count of 0 the answer is false, and no chat button is drawn.
       */
      hasChatMessages(): boolean {
        const { visit } = this.props;
        if (!this.state.chatEnabled || !visit.chat_session_id) return false;
        return !isHistoricalVisit(visit) || Boolean(visit.chat_message_count);
      }

      isVisitHistory(): boolean {
        return this.state.sidebarSubMode === 'VisitHistoryPage';
      }

      /**
       * Joins the list's waiting prop with the row's own wait for data. Either one makes _act
       * refuse a press.
       */
      waitingOnData(): boolean {
        return Boolean(this.props.waiting) || this.isWaiting('data');
      }

      // ---------------------------------------------------------------- handing on to the list

      /** Runs one action at a time: a press that comes during another answers false. */
      async _act(action: () => unknown): Promise<unknown> {
        // No await stands between this check and setAwaiting, so a second quick press can't slip
        // in before the row is marked as busy.
        if (this.waitingOnData() || this.isWaiting('action')) return false;
        this.setAwaiting('action');
        try {
          // The await is needed: with a plain return the finally block would run at once and free
          // the row while the action's promise is still pending.
          return await action();
        } finally {
          this.unsetAwating('action');
        }
      }

      /**
       * The callback's promise goes back to _act, so the row stays blocked until the list has
       * finished its work.
       */
      _forward(name: Forwarded, { event }: RowPress): Promise<unknown> {
        return this._act(() => this.callProvidedCallback(name, { event, visit: this.props.visit }));
      }

      /**
       * The side bar is asked first, because a refusal must leave both the scroll position and the
       * selection alone. Answers false on a refusal and true once onSelect has settled.
       */
      override onPress({ event }: RowPress): Promise<unknown> {
        const { visit, isSelected } = this.props;
        return this._act(async () => {
          if (!(await this.mayLeaveSideBar())) return false;
          this.makeRowVisible();
          await this.callProvidedCallback('onSelect', { event, visit, isSelected });
          return true;
        });
      }

      /**
       * Takes two turns of _act, one after the other. Calling onPress inside the first would fail,
       * as the row would still be busy with onMore. An exact false stops the selection, whether it
       * comes from the list or from a busy row; undefined lets it go on.
       */
      async onMore({ event }: RowPress): Promise<unknown> {
        const { visit, isSelected } = this.props;
        const answer = await this._act(() =>
          this.callProvidedCallback('onMore', { event, visit, isSelected }),
        );
        return answer !== false && this.onPress({ event });
      }

      /** A provider can't start an impending visit: its patient has yet to come. */
      async onStart(press: RowPress): Promise<unknown> {
        // The Join control is greyed out by the same test in _describeControl but keeps this
        // handler, so the refusal has to happen here. Change both together.
        const { isPatient, visit } = this.props;
        return (isPatient || !isVisitImpending(visit)) && this._forward('onStart', press);
      }

      onDecline(press: RowPress): unknown {
        return this._forward('onDecline', press);
      }

      /**
       * Tests the flag itself, because the disabled control is merely marked with aria-disabled
       * and still carries this handler.
       */
      onDownload(press: RowPress): unknown {
        return !this.state.downloadsDisabled && this._forward('onDownload', press);
      }

      /**
       * When downloads are allowed, the spread receives false and adds nothing, so the control
       * keeps its normal look and has no tooltip.
       */
      getDownloadControl(): IconButtonProps {
        return {
          icon: 'fal-fa-arrow-to-bottom',
          caption: this.langTerm('download'),
          onPress: this.onDownload,
          ...(this.state.downloadsDisabled && {
            'aria-disabled': true,
            inactiveColor: this.styleProp<string>('GREY_COLOR'),
            tooltip: this.langTerm('contact_your_admin_for_download_permission'),
          }),
        };
      }

      /** Asks first: the side bar will show this visit's time in place of what is written there. */
      async onReSchedule(press: RowPress): Promise<unknown> {
        return (await this.mayLeaveSideBar()) && this._forward('onReSchedule', press);
      }

      onEdit(press: RowPress): unknown {
        return this._forward('onEdit', press);
      }

      onConfirm(press: RowPress): unknown {
        return this._forward('onConfirm', press);
      }

      /**
       * The question about the side bar is part of the action, so further presses are ignored
       * while it is open. Both tab and page are handed over, which leaves the choice between side
       * bar and phone page to the list.
       */
      onOpenSideBarToTab(event: unknown, tab: VisitTabRequest['tab'], page: PageName): unknown {
        const { visit } = this.props;
        return this._act(
          async () =>
            (await this.mayLeaveSideBar()) &&
            this.callProvidedCallback('onOpenSideBarToTab', { event, visit, tab, page }),
        );
      }

      // ---------------------------------------------------------------- reassigning

      onReassignVisit(): Promise<unknown> {
        const ask = async () => {
          // The patient's location decides who may take the visit, and it may have changed.
          const answer = await this.rarezeAPI('getVisit', { visitID: this.props.visit.id });
          const Modal = this.state.availabilityFilteringEnabled
            ? ReassignToProviderModal
            : ReassignToProviderModalOld;
          // An answer without a visit falls back to the record that the row holds. The push is not
          // awaited: the action ends when the modal is up, not when it is closed.
          this.pushModal(
            <Modal
              visit={answer?.visit ?? this.props.visit}
              onAssign={this.onAssignReassignProviderModal}
              hideProviderAvailability
              layoutMode="sidebar-avoiding"
              autoClose={false}
            />,
          );
        };
        // The catch turns a failed load into undefined, so the press handler does not reject. No
        // modal is pushed in that case, and the row accepts presses again.
        return this._act(() => this.attempt('reassign', ask).catch(() => undefined));
      }

      /**
       * runDataAction is given this name without its ending, along with the same two arguments.
       * Keep the name and the order of arguments in step with that call.
       */
      async reassignToProviderAction(provider: User, overriddenStateCode?: string | null): Promise<void> {
        await reassignVisit(this, this.props.visit, provider, overriddenStateCode);
      }

      async onAssignReassignProviderModal({ selectedProvider, overriddenStateCode }: Reassignment) {
        // Remembered before the action runs, since the visit in the props may name the new
        // provider afterwards. _letVisitGo compares the store with it.
        const { preferred_physician_id: formerID } = this.props.visit;
        try {
          await this.runDataAction('reassignToProvider', selectedProvider, overriddenStateCode);
        } catch {
          // The runner has shown the failure.
          return;
        }
        // The store change and the call to the list wait for onClose, so the row can stay where it
        // is while the notice is read.
        this.pushModal(
          <PatientReassignedModal
            provider={selectedProvider}
            layoutMode="sidebar-avoiding"
            autoClose={false}
            onClose={() => void this._letVisitGo(selectedProvider, formerID)}
          />,
        );
      }

      /** Runs when the notice is closed. The visit may have been reassigned again by then. */
      async _letVisitGo({ id }: User, formerID: Visit['preferred_physician_id']): Promise<void> {
        const { visit } = this.props;
        const openID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        // Leaves the session if this very visit is open in it. The result is not awaited, so the
        // steps below do not depend on it.
        if (openID === visit.id) void this.enterSession({ visit: null, currentlySelectedVisitID: null });
        const stored = this.getStore(({ state, selectors }) => selectors.getVisit(state, visit.id));
        // Writes the new provider only over the former one. If the visit went from 4 to 5, a
        // stored 4 becomes 5, while a stored 6 from a later reassignment stays 6.
        if (stored?.preferred_physician_id === formerID)
          await storeVisitChanges(this.getStore(), visit, { preferred_physician_id: id });
        this.callProvidedCallback('onRequeueVisit', [true]);
      }
    },
  { parent: GenericRow },
);
