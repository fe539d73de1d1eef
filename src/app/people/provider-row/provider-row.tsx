/*
 * Draws a provider as a row of avatar, details and the actions for a visit now or an appointment.
 * The state holds what the store and the props say about price, wait and settings.
 * `_getInformation` joins it with the props into one set of values per render, from which the
 * details and the buttons are both drawn. A caller can replace the details through
 * `renderInformation` and gets the row as `ref`, to draw the row's own block with other values.
 * Presses go back to the caller as callbacks that carry the provider.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import {
  AdvancedText,
  ContainerView,
  GenericRow,
  Icon,
  IconButton,
  type IconButtonProps,
  LoadingSpinner,
} from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { getNameWithPrefix, type Practice, type User } from '@/store';
import { capitalize, formatMoney, toNumber } from '@/utils';
import { UserAvatar } from '../user-avatar/user-avatar';
import { providerRowStyles } from './provider-row-styles';

/**
 * Handed to `onSeeNow` and to `onScheduleVisit` alike, so that one handler can serve both and tell
 * them apart by `scheduled`.
 */
export interface ProviderChoice {
  event: unknown;
  provider: User;
  /** True for an appointment, false for a visit now. */
  scheduled: boolean;
}

/** What the information block of a row is drawn from. */
export interface ProviderInformation {
  provider: User;
  providerName: string | null | undefined;
  specialty: string | null | undefined;
  practice: Practice | undefined;
  practiceName: string | null | undefined;
  /**
   * Also false for a provider who is available while the `unavailable_for_patients` preference is
   * set.
   */
  available: boolean;
  canSchedule: boolean;
  /**
   * False as well when the provider's price equals the usual one, since `priceCents` is 0 then.
   */
  hasPrice: boolean;
  price: string;
  hideAmount: boolean;
  hidePracticeName?: boolean;
  hideSpecialty?: boolean;
  hideWaitTime?: boolean;
  /** Minutes. */
  providerWaitTime: number;
  /**
   * Rounded words from moment: in English, 20 gives "20 minutes", but 50 already gives "an hour".
   */
  estimatedTimeFormated: string;
  showWaitingData?: boolean;
  /** Minutes. */
  occupiedTime: number;
  waitingVisitCount: number;
}

/** The values, and the row, whose own block a caller can draw and add to. */
export interface InformationArguments extends ProviderInformation {
  /**
   * Takes the values as an argument, so that a caller can alter some of them before it has the row
   * draw its block.
   */
  ref: { renderInformation(values: ProviderInformation): ReactNode };
}

export interface ProviderRowProps {
  provider: User;
  /** The provider's primary practice when absent. */
  practice?: Practice;
  /**
   * One of several reasons to hide the price. Setting it to false does not make the price appear
   * if another reason holds.
   */
  hideCopayAmount?: boolean;
  hidePracticeName?: boolean;
  hideSpecialty?: boolean;
  /** True unless it is false. */
  hideWaitTime?: boolean;
  /** Shows the provider's queue. */
  showWaitingData?: boolean;
  /**
   * With neither this nor `onScheduleVisit`, the row has no actions. With just one of them, the
   * button of the other can still be there, disabled.
   */
  onSeeNow?: Handler<ProviderChoice>;
  onScheduleVisit?: Handler<ProviderChoice>;
  disableSeeNow?: boolean;
  disableSchedule?: boolean;
  onSelect?: Handler<{ event: unknown; provider: User }>;
  /** A spinner takes the place of the actions and the children. */
  waiting?: boolean;
  /**
   * Replaces the details alone. The avatar, the actions and the right icon are drawn as before.
   */
  renderInformation?(values: InformationArguments): ReactNode;
  /** The details run in one line, as far as there is room. */
  inOneLine?: boolean;
  rightIcon?: string;
  rightIconStyle?: StyleInput;
  avatarStyle?: StyleInput;
  providerRowContainerStyle?: StyleInput;
  informationContainerStyle?: StyleInput;
  providerNameStyle?: StyleInput;
  practiceNameStyle?: StyleInput;
  specialtyStyle?: StyleInput;
  waitingDataStyle?: StyleInput;
}

interface ProviderRowState {
  practice: Practice | undefined;
  hideAmount: boolean;
  /** 0 when the provider asks the visit type's usual price. */
  priceCents: number;
  providerWaitTime: number;
  /**
   * Removes the button altogether, whereas the prop `disableSeeNow` leaves it in place, disabled.
   */
  hideSeeNow: boolean;
  /**
   * A setting of the current practice, not of the provider. When it is off, the schedule button
   * stays but is disabled.
   */
  isSchedulingEnabled: boolean;
}

/** One provider in a list: who it is, what a visit costs, how long the wait is, and how to get one. */
export const ProviderRow = componentFactory(
  'ProviderRow',
  ({ Parent }) =>
    class ProviderRow extends Parent<ProviderRowProps, ProviderRowState> {
      static override styleSheet = providerRowStyles;
      /**
       * The wait and the availability line appear only for a caller that passes `hideWaitTime` as
       * false.
       */
      static override defaultProps: object = { hideWaitTime: true };

      /** A row whose press does nothing leaves the press to what is around it, such as a menu's item. */
      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        // The parent resolves first, so that the `false` below wins over a `rowSelectable` that
        // the caller has passed.
        const props = super.resolveProps(...args);
        return props.onSelect ? props : { ...props, rowSelectable: false };
      }

      /**
       * Prices are in cents. With a usual price of 5000, an own price of 7500 gives `priceCents`
       * 7500, while one of 5000 gives 0 and hides the amount. An own price that reads as 0 does
       * not set `hideAmount` here, but `hasPrice` is false then, and the price is still left out.
       */
      override resolveState(context: ResolveContext<ProviderRowProps>): Values {
        const { state, selectors, props } = context;
        const { provider } = props;
        // Asks on behalf of this provider. The usual price below is read without a provider, which
        // is what makes the two comparable.
        const setting = (name: string) => selectors.getVisitTypePreference(state, name, undefined, provider);
        const usualPrice = toNumber(
          selectors.getVisitTypePreference(state, 'billing_default_price_cents'),
          0,
        );
        const ownPrice = toNumber(setting('billing_default_price_cents'), 0);
        // With insurance, the price depends on the patient.
        const hidesPrice =
          props.hideCopayAmount || setting('hide_copay_amount') || selectors.practiceAcceptsInsurance(state);
        // The wait is the configured minimum plus the time for which the provider is occupied: 10
        // and 15 minutes give 25. A missing part counts as 0.
        return this.own(super.resolveState(context), {
          practice: props.practice ?? selectors.getPractice(state, provider.primary_practice_id),
          hideAmount: Boolean(hidesPrice) || ownPrice === usualPrice,
          priceCents: ownPrice === usualPrice ? 0 : ownPrice,
          providerWaitTime: toNumber(setting('timing_min_wait_time'), 0) + (provider.occupied_time ?? 0),
          hideSeeNow: Boolean(setting('unavailable_for_patients')),
          isSchedulingEnabled: Boolean(selectors.getPracticePreferenceValue(state, 'scheduling_enabled')),
        });
      }

      override onPress({ event }: { event?: unknown }): unknown {
        return this.callProvidedCallback('onSelect', { event, provider: this.props.provider });
      }

      onSchedule({ event }: { event: unknown }): unknown {
        return this.callProvidedCallback('onScheduleVisit', {
          event,
          provider: this.props.provider,
          scheduled: true,
        });
      }

      onSeeNow({ event }: { event: unknown }): unknown {
        return this.callProvidedCallback('onSeeNow', {
          event,
          provider: this.props.provider,
          scheduled: false,
        });
      }

      /**
       * Cents become a money text here: 7500 is formatted as 75. An empty specialty falls back to
       * the practice's kind, as a missing one does. The numbers for the queue default to 0, so
       * that the texts built from them stay whole.
       */
      _getInformation(): ProviderInformation {
        const { provider, hidePracticeName, hideSpecialty, hideWaitTime, showWaitingData } = this.props;
        const { practice, hideAmount, priceCents, providerWaitTime, hideSeeNow } = this.state;
        return {
          ...{
            provider,
            practice,
            hideAmount,
            hidePracticeName,
            hideSpecialty,
            hideWaitTime,
            showWaitingData,
          },
          providerName: getNameWithPrefix(provider),
          specialty: provider.specialty || practice?.kind,
          practiceName: practice?.name,
          available: Boolean(provider.is_available) && !hideSeeNow,
          canSchedule: Boolean(provider.is_scheduling_available),
          hasPrice: priceCents > 0,
          price: formatMoney(priceCents / 100),
          providerWaitTime,
          estimatedTimeFormated: moment.duration(providerWaitTime, 'minutes').humanize(),
          occupiedTime: provider.occupied_time ?? 0,
          waitingVisitCount: provider.waiting_visit_count ?? 0,
        };
      }

      renderAvatar(): ReactNode {
        return (
          <ContainerView style={this.style('avatar', this.props.avatarStyle)}>
            <UserAvatar user={this.props.provider} size="small" />
          </ContainerView>
        );
      }

      /**
       * Draws nothing for a falsy text, which lets callers write `condition && text` in place of a
       * branch. A long text may take three lines on mobile and one elsewhere.
       */
      _renderLine(text: string | false | null | undefined, ...styles: StyleInput[]): ReactNode {
        if (!text) return null;
        return (
          <AdvancedText numberOfLines={this.isMobileView ? 3 : 1} style={this.style(...styles)}>
            {text}
          </AdvancedText>
        );
      }

      /**
       * Content comes from the argument, but styles and `inOneLine` come from the row's own props.
       * A caller that draws this block through `ref` can thus change what it says, not how it
       * looks.
       */
      renderInformation(values: ProviderInformation): ReactNode {
        const { props } = this;
        const { available, hideWaitTime, waitingVisitCount, estimatedTimeFormated } = values;
        // A count of 1 takes the singular; 0 takes the plural, as 2 does.
        const patients = capitalize(this.langTerm(waitingVisitCount === 1 ? 'patient' : 'patients'));
        // Mobile has no availability line. Elsewhere a provider who is both available and open to
        // scheduling is announced as available.
        const showsAvailability = !this.isMobileView && !hideWaitTime && (available || values.canSchedule);
        // A wait of 0 is not mentioned, nor is the wait for a provider who can only be scheduled.
        const showsWait = !hideWaitTime && available && values.providerWaitTime > 0;
        const group = this.style('group', props.inOneLine && 'line');
        return (
          <>
            <ContainerView style={group}>
              {this._renderLine(values.providerName, 'name', props.providerNameStyle)}
              {this._renderLine(!values.hideSpecialty && values.specialty, 'detail', props.specialtyStyle)}
              {this._renderLine(
                !values.hidePracticeName && values.practiceName,
                'detail',
                props.practiceNameStyle,
              )}
            </ContainerView>
            <ContainerView style={group}>
              {this._renderLine(!values.hideAmount && values.hasPrice && values.price, 'detail', 'price')}
              {this._renderLine(
                showsAvailability && this.langTerm(available ? 'available_now' : 'appointment_only'),
                'detail',
                available ? 'availableNow' : 'appointmentOnly',
              )}
              {this._renderLine(
                showsWait && this.langTerm('estimated_wait', { estimatedTimeFormated }),
                'detail',
                props.waitingDataStyle,
              )}
              {this._renderLine(
                values.showWaitingData && `${waitingVisitCount} ${patients} (${values.occupiedTime} min)`,
                'detail',
                props.waitingDataStyle,
              )}
            </ContainerView>
          </>
        );
      }

      /**
       * `enabled` is often the result of an `&&` chain, such as a handler or undefined, and only
       * its truth counts. `button` is spread first, so that it cannot override what is set after
       * it. The test ID ends in the row's index where there is one: `seeNow0` for the first row of
       * a list that counts from 0, else `seeNow`.
       */
      _renderAction(eventID: string, enabled: unknown, button: IconButtonProps): ReactNode {
        // Given as both the active and the inactive colour, so that the colour depends on nothing
        // but `enabled`.
        const color = this.styleProp<string>(enabled ? 'MAIN_COLOR' : 'GREY02_COLOR');
        return (
          <IconButton
            {...button}
            eventID={eventID}
            testID={`${eventID}${this.props.index ?? ''}`}
            disabled={!enabled}
            activeColor={color}
            inactiveColor={color}
            size={this.styleProp<number>(this.isMobileView ? 'ICON_SIZE_XSMALL' : 'ICON_SIZE_SMALL')}
            containerStyle={this.style('action')}
            captionStyle={this.style('actionCaption')}
          />
        );
      }

      /**
       * Scheduling needs the provider, the practice, the callback and the caller's consent
       * together; if one is lacking, the button is disabled but keeps its place. A visit now has
       * no check of the practice's scheduling setting.
       */
      renderProviderActions({ available, canSchedule }: ProviderInformation): ReactNode {
        const { onScheduleVisit, onSeeNow, disableSchedule, disableSeeNow } = this.props;
        const { isSchedulingEnabled, hideSeeNow } = this.state;
        if (!onScheduleVisit && !onSeeNow) return null;
        return (
          <ContainerView style={this.style('actions')}>
            {this._renderAction(
              'scheduleVisit',
              canSchedule && onScheduleVisit && isSchedulingEnabled && !disableSchedule,
              {
                caption: this.langTerm('schedule'),
                icon: 'fal-fa-calendar-alt',
                onPress: this.onSchedule,
              },
            )}
            {!hideSeeNow &&
              this._renderAction('seeNow', available && onSeeNow && !disableSeeNow, {
                caption: this.langTerm('see_now'),
                icon: 'fas-fa-video',
                onPress: this.onSeeNow,
              })}
          </ContainerView>
        );
      }

      /**
       * The children come last within the row, after the right icon. While waiting, the avatar,
       * the details and that icon stay.
       */
      override render(children?: ReactNode) {
        const { props } = this;
        // Computed once for the details and the actions. `renderInformation` gets a copy, so a
        // member that a caller sets anew there does not change the buttons.
        const values = this._getInformation();
        return super.render(
          <ContainerView style={this.style('row', props.providerRowContainerStyle)}>
            {this.renderAvatar()}
            <ContainerView
              style={this.style('texts', props.inOneLine && 'line', props.informationContainerStyle)}
            >
              {props.renderInformation
                ? props.renderInformation({ ...values, ref: this })
                : this.renderInformation(values)}
            </ContainerView>
            {props.waiting ? <LoadingSpinner size="small" /> : this.renderProviderActions(values)}
            {props.rightIcon && (
              <Icon
                icon={props.rightIcon}
                style={this.style('rightIcon', props.rightIconStyle)}
                containerStyle={this.style('rightIconContainer')}
              />
            )}
            {!props.waiting && children}
          </ContainerView>,
        );
      }
    },
  { parent: GenericRow },
);
