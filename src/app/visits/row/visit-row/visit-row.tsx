/*
 * Draws a visit in one of three layouts, using the data, permissions and handlers of its parent
 * class. render picks the patient's card, the columns of a managed waiting room, or the classic
 * row. The last two are put together from the same part renderers, so a change to one part shows
 * in both. Which controls appear is decided by getRowActions from the visit and the allowances;
 * this class turns each answer into a button whose press goes to a handler of the parent class.
 */
import type { ReactNode } from 'react';
import { IconButton, type IconButtonProps, LoadingSpinner, NotificationExclamationBubble } from '@/app/kit';
import { componentFactory, PlainText, PlainView } from '@/framework';
import type { TermKey } from '@/language';
import { calculateAge, isDependentUser, isVisitImpending, isVisitPaid } from '@/store';
import { PaidCorner } from '../paid-corner';
import { PatientVisitCard } from '../patient-visit-card';
import { VisitDetailsColumn } from '../visit-details-column/visit-details-column';
import { VisitRowMoreLessButton } from '../visit-row-more-less-button/visit-row-more-less-button';
import {
  type ChartAlert,
  getChartAlert,
  getRowActions,
  type RowControl,
  shouldRenderPatientLiveStatus,
} from './row-rules';
import { UpcomingVisitCard } from './upcoming-visit-card';
import { VisitRowBase, type VisitRowColumn } from './visit-row-base';
import { visitRowStyles } from './visit-row-styles';

/**
 * A status that is missing here gets no tag. The key also becomes part of a style's name, so a new
 * entry needs a liveStatus_ style to match.
 */
const LIVE_STATUS_TERMS: Record<string, TermKey | undefined> = {
  present: 'waiting',
  not_present: 'not_joined',
  in_visit: 'invisit',
};

/**
 * Keyed by the tag that getRowActions returns. The tag is passed to langTerm as well, so a new one
 * needs both a colour here and a term of the same name.
 */
const TAG_STYLES = {
  in_visit: 'mainBackgroundColor',
  canceled: 'redBackgroundColor',
  expired: 'greyBackgroundColor',
} as const;

/**
 * The satisfies clause makes an alert without an entry a type error, while as const keeps the
 * exact names for the style and term lookups. The unsigned alert has no style of its own and keeps
 * the button's common faded background.
 */
const CHART_ALERTS = {
  unsigned: { icon: 'exclamation', color: 'ISSUE_COLOR', style: null, term: 'to_sign' },
  sign: { icon: 'fak-fa-signature', color: 'ISSUE_COLOR', style: 'chartAlertSign', term: 'to_sign' },
  cosign: {
    icon: 'fak-fa-cosignature',
    color: 'HOT_PINK_COLOR',
    style: 'chartAlertCosign',
    term: 'to_co_sign',
  },
} as const satisfies Record<ChartAlert, object>;

/** One visit in any list: a classic row, a row in the columns of a segment, or a patient's card. */
export const VisitRow = componentFactory(
  'VisitRow',
  ({ Parent }) =>
    class VisitRow extends Parent {
      static override styleSheet = visitRowStyles;

      // ---------------------------------------------------------------- the patient and the visit

      renderPatientDetails(): ReactNode {
        const user = this.getVisitUser();
        const { isPatient, waitingRoomManagement } = this.props;
        // Missing facts are filtered out before the join, so a single one stands without a comma.
        const facts = [
          user?.gender && this.computedTerm(user.gender.toLowerCase()),
          user?.dob && calculateAge(user.dob),
        ];
        return (
          <PlainView style={this.style('patientDetails')}>
            <PlainText isOneLine style={this.style('patientName')}>
              {user?.full_name}
            </PlainText>
            <PlainText style={this.style('text')}>{facts.filter(Boolean).join(', ')}</PlainText>
            {isDependentUser(user) && (
              <PlainText style={this.style('text', 'dependent')}>{this.langTerm('dependent')}</PlainText>
            )}
            {shouldRenderPatientLiveStatus({ ...this.state, isPatient, waitingRoomManagement }) &&
              this.renderPatientLiveStatus()}
          </PlainView>
        );
      }

      renderPatientLiveStatus(): ReactNode {
        // Read from the person whom the row shows. If the person, the live status or its value is
        // missing, no term is found and nothing is drawn.
        const status = this.getVisitUser()?.live_status?.status ?? '';
        const term = LIVE_STATUS_TERMS[status];
        return (
          term && (
            <PlainText style={this.style('liveStatus_text', `liveStatus_${status}`)}>
              {this.langTerm(term)}
            </PlainText>
          )
        );
      }

      /**
       * This status is stored on the visit, whereas the live status above belongs to the user; a
       * row may show both.
       */
      renderPatientStatus(): ReactNode {
        const status = this.props.visit.patient_status;
        if (!status) return null;
        // ready and in_visit are filled with the main colour. Any other status is outlined on
        // white.
        const look = ['ready', 'in_visit'].includes(status) ? 'patientStatusSolid' : 'patientStatusInverted';
        return (
          <PlainText style={this.style('patientStatusTag', look)}>
            {this.computedTerm(status).toUpperCase()}
          </PlainText>
        );
      }

      /**
       * The waiting time is not worked out here, merely switched on by a flag. It has to count on
       * without drawing the whole row again, so keep ticking values out of this class.
       */
      renderVisitDetails(): ReactNode {
        const { visit, showWaitingTime, displayJoinedAtTime } = this.props;
        const { visitType, provider } = this.state;
        return (
          <VisitDetailsColumn {...{ visit, visitType, provider, showWaitingTime, displayJoinedAtTime }} />
        );
      }

      // ---------------------------------------------------------------- actions

      renderMoreButton(): ReactNode {
        // An empty default keeps the word undefined out of the test ID: index 3 gives
        // visitRowMoreLess3, no index gives visitRowMoreLess.
        const { visit, isLoading, isSelected, currentSegmentID, index = '' } = this.props;
        return (
          <VisitRowMoreLessButton
            key="more"
            visit={visit}
            isVisitLoading={isLoading}
            isVisitSelected={isSelected}
            currentSegmentID={currentSegmentID}
            onPress={this.onMore}
            containerStyle={this.style('control')}
            captionStyle={this.style('controlCaption')}
            testID={`visitRowMoreLess${index}`}
          />
        );
      }

      /**
       * More is excluded because it has a component of its own. With the declared return type and
       * no default case, a new control that is not described here fails to compile.
       */
      _describeControl(control: Exclude<RowControl, 'more'>): IconButtonProps {
        const color = (name: string) => this.styleProp<string>(name);
        switch (control) {
          case 'reassign':
            return {
              icon: 'fas-fa-reply',
              caption: this.langTerm('reassign'),
              onPress: this.onReassignVisit,
            };
          case 'join': {
            // The same condition as in onStart. The button keeps its handler while disabled, so
            // this sets the look and the handler does the refusing.
            const disabled = !this.props.isPatient && isVisitImpending(this.props.visit);
            return {
              icon: 'fas-fa-video',
              caption: this.langTerm('join_visit'),
              inactiveColor: color(disabled ? 'GREY_COLOR' : 'SUCCESS_COLOR'),
              'aria-disabled': disabled,
              onPress: this.onStart,
            };
          }
          // Its own size replaces the common ROW_ICON_SIZE, since _renderControl spreads the
          // description last.
          case 'cancel':
            return {
              icon: 'fal-fa-ban',
              caption: this.langTerm('cancel'),
              inactiveColor: color('ERROR_COLOR'),
              size: this.styleProp<number>('DECLINE_ROW_ICON_SIZE'),
              onPress: this.onDecline,
            };
          case 'reschedule':
            return {
              icon: 'fal-fa-calendar-edit',
              caption: this.langTerm('reschedule'),
              onPress: this.onReSchedule,
            };
          case 'download':
            return this.getDownloadControl();
        }
      }

      _renderControl(control: RowControl): ReactNode {
        if (control === 'more') return this.renderMoreButton();
        const props = this._describeControl(control);
        // The common settings come first and the description last, so a control can override any
        // of them. The active colour repeats the inactive one, which keeps a coloured icon from
        // changing when it is active. The control's name serves as key and as the start of the
        // test ID: join at index 3 becomes joinVisit3.
        return (
          <IconButton
            key={control}
            size={this.styleProp<number>('ROW_ICON_SIZE')}
            activeColor={props.inactiveColor}
            eventID={control}
            testID={`${control}Visit${this.props.index ?? ''}`}
            containerStyle={this.style('control')}
            iconContainerStyle={this.style('controlIcon')}
            captionStyle={this.style('controlCaption')}
            {...props}
          />
        );
      }

      renderActions(): ReactNode {
        // The answer is either the word upcoming, which leads to a drawing of its own, or an
        // object with an optional tag and the list of controls.
        const actions = getRowActions(this.props.visit, this.getAllowances());
        if (actions === 'upcoming') return this.renderUpcomingVisitActions();
        // The controls are drawn in the order given. _renderControl is handed to map without a
        // wrapper, so it relies on the framework having bound it to the row.
        const { tag, controls } = actions;
        return (
          <PlainView style={this.style('controls')}>
            {tag && (
              <PlainView style={this.style('visitTag', TAG_STYLES[tag])}>
                <PlainText style={this.style('visitTagText')}>{this.langTerm(tag)}</PlainText>
              </PlainView>
            )}
            {controls.map(this._renderControl)}
          </PlainView>
        );
      }

      // ---------------------------------------------------------------- notifications

      renderChartNotifications(): ReactNode {
        // A patient never gets a chart alert. The whole state can be passed because it extends the
        // facts that the rule needs.
        const alert = !this.props.isPatient && getChartAlert(this.props.visit, this.state);
        if (!alert) return null;
        const { icon, color, style, term } = CHART_ALERTS[alert];
        return (
          <IconButton
            icon={icon}
            size={this.styleProp<number>('CHAT_ROW_ICON_SIZE')}
            inactiveColor={this.styleProp<string>(color)}
            tooltip={this.langTerm(term)}
            testID={`chartAlert${this.props.index ?? ''}`}
            style={this.style('notificationButton', 'chartAlertButton', style)}
            onPress={({ event }) => this.onOpenSideBarToTab(event, 'chart', 'ChartingPage')}
          />
        );
      }

      renderNotifications(): ReactNode {
        const { visit, index = '' } = this.props;
        // A missing count reads as 0. While the side bar shows the visit history, unread messages
        // are not pointed out: the button stays, but with the plain chat tooltip and without the
        // bubble.
        const hasUnread = (visit.chat_unread_message_count ?? 0) > 0 && !this.isVisitHistory();
        return (
          <PlainView style={this.style('notifications', this.isVisitHistory() && 'historyNotifications')}>
            {this.renderChartNotifications()}
            {this.hasChatMessages() && (
              <PlainView style={this.style('chatAnchor')}>
                <IconButton
                  icon="fas-fa-comments"
                  size={this.styleProp<number>('CHAT_ROW_ICON_SIZE')}
                  tooltip={this.langTerm(hasUnread ? 'visit_has_unread_messages' : 'chat')}
                  testID={`visitChat${index}`}
                  style={this.style('notificationButton', 'chatRoomButtonRounded')}
                  onPress={({ event }) => this.onOpenSideBarToTab(event, 'chat', 'ChatPage')}
                />
                {hasUnread && <NotificationExclamationBubble style={this.style('notificationBubble')} />}
              </PlainView>
            )}
          </PlainView>
        );
      }

      // ---------------------------------------------------------------- layouts

      renderSegmentVisitRow(): ReactNode {
        // Without columns the row is drawn empty.
        const { rowColumns = [] } = this.props;
        // Looks at all columns, the hidden ones included, because a status that moves below the
        // details normally gives up its own column. A patientStatus column with isBelowDetails
        // needs isHidden as well, or the status is drawn in both places.
        const hasStatusBelow = rowColumns.some(({ isBelowDetails }) => isBelowDetails);
        // The Record type demands a renderer for each column name. They are functions, so a hidden
        // column's content is never built.
        const renderers: Record<VisitRowColumn['name'], () => ReactNode> = {
          avatar: this.renderAvatar,
          // Differs from the plain patient details by taking in the status when there is no room
          // for its column.
          patientDetails: () => (
            <PlainView style={this.style('segmentDetails')}>
              {this.renderPatientDetails()}
              {hasStatusBelow && this.renderPatientStatus()}
            </PlainView>
          ),
          patientStatus: this.renderPatientStatus,
          visitDetails: this.renderVisitDetails,
          actions: this.renderActions,
          notifications: this.renderNotifications,
        };
        return (
          <PlainView style={this.style('row', 'segmentRow')}>
            {rowColumns
              .filter(({ isHidden }) => !isHidden)
              .map(({ name, containerStyle }) => (
                <PlainView key={name} style={this.style(containerStyle)}>
                  {renderers[name]()}
                </PlainView>
              ))}
          </PlainView>
        );
      }

      /**
       * Serves ordinary lists at any width and the managed waiting room on a phone. There are no
       * columns here, so in the waiting room the status stands directly under the patient's
       * details. The corner for a paid visit is left out on a phone.
       */
      renderClassicVisitRow(): ReactNode {
        const { visit, waitingRoomManagement, isLoading } = this.props;
        return (
          <PlainView style={this.style('row', 'classicRow', 'roomyRow')}>
            {!this.isMobileView && isVisitPaid(visit) && <PaidCorner />}
            {this.renderAvatar()}
            <PlainView style={this.style('details')}>
              <PlainView style={this.style('patientColumn')}>
                {this.renderPatientDetails()}
                {waitingRoomManagement && this.renderPatientStatus()}
              </PlainView>
              <PlainView style={this.style('visitColumn')}>{this.renderVisitDetails()}</PlainView>
            </PlainView>
            <PlainView style={this.style('tail')}>
              {/* A wide row shows the loading on its More button. */}
              {this.isMobileView && isLoading ? (
                <LoadingSpinner size="tiny" containerStyle={this.style('control')} />
              ) : (
                this.renderActions()
              )}
              {this.renderNotifications()}
            </PlainView>
          </PlainView>
        );
      }

      /**
       * The card is tested first, so newUpcomingVisit wins even in a managed waiting room. The
       * chosen layout is passed to the parent's render as its content, so a new layout should go
       * the same way.
       */
      override render(): ReactNode {
        const { newUpcomingVisit, waitingRoomManagement } = this.props;
        if (newUpcomingVisit) return super.render(this.renderVisitRow());
        // Columns need both the managed waiting room and a wide screen. On a phone
        // waitingRoomManagement still leads to the classic row, which handles that flag itself.
        const isInColumns = waitingRoomManagement && !this.isMobileView;
        return super.render(isInColumns ? this.renderSegmentVisitRow() : this.renderClassicVisitRow());
      }
    },
  { parent: VisitRowBase, mixins: [PatientVisitCard, UpcomingVisitCard] },
);
