/*
 * Shows one practice as a row with its name, address and, if asked for, its upcoming visits,
 * beside a button that selects it. The practice may come as an ID or as an object; `resolveState`
 * turns either into a record and gathers the address and visits from the store. Rendering reads
 * that state, while selecting hands back the prop just as it was given.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, GenericRow, genericRowStyles } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  rarezeStyleFactory,
  type Values,
} from '@/framework';
import {
  type Address,
  type ID,
  isPatientUser,
  isVisitPatientWaiting,
  type Practice,
  type Visit,
} from '@/store';

/**
 * `practice` is whatever the row received, so a handler must cope with a bare ID as well as an
 * object.
 */
export type PracticeChoice = { event: unknown; practice: Practice | ID };

interface PracticeRowProps {
  practice: Practice | ID;
  onSelectPractice?: Handler<PracticeChoice>;
  hideAddress?: boolean;
  hidePendingVisits?: boolean;
  waiting?: boolean;
}

interface PracticeRowState {
  practice: Practice | undefined;
  address: Address | undefined;
  visits: readonly Visit[];
}

const practiceRowStyles = rarezeStyleFactory((theme) => {
  // The text colour is worked out from this contrast to the main colour, so both follow the theme.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  return {
    rowContainer: { mobile: { paddingVertical: 0 } },
    content: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: theme.DEFAULT_PADDING * 0.5,
      minHeight: theme.IS_MOBILE ? 90 : 96,
      padding: theme.DEFAULT_PADDING * 0.5,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    information: { flex: 1 },
    text: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'left',
      color: theme.textColor(background),
    },
    name: { ...theme.FONT_SEMIBOLD },
    greyed: { opacity: 0.5 },
  };
}, genericRowStyles);

/**
 * Drops empty parts before joining, so a gap leaves no stray comma: a city and a zip without a
 * state give "Salem, 97301", and no parts give an empty string.
 */
const joined = (...parts: unknown[]) => parts.filter(Boolean).join(', ');

/** A practice that can be chosen; `disabled` when the person belongs to it already. */
export const PracticeRow = componentFactory(
  'PracticeRow',
  ({ Parent }) =>
    class PracticeRow extends Parent<PracticeRowProps, PracticeRowState> {
      static override styleSheet = practiceRowStyles;
      /**
       * Visits stay hidden unless the caller passes `hidePendingVisits` as false.
       */
      static override defaultProps = { rowSelectable: false, hidePendingVisits: true };

      override resolveState(context: ResolveContext<PracticeRowProps>): Values {
        const { state, selectors, props } = context;
        const given = typeof props.practice === 'object' ? props.practice : undefined;
        // The store's record wins and a passed object is the fallback. An ID that the store
        // doesn't know leaves the practice undefined, and the row then has no name.
        const practice = selectors.getPractice(state, props.practice) ?? given;
        // A patient gets scheduled visits, anyone else submitted ones. Neither list is narrowed to
        // this practice yet; `_describeVisits` does that.
        return this.own(super.resolveState(context), {
          practice,
          address: selectors.getModelAddress(state, practice),
          visits: isPatientUser(selectors.getCurrentUser(state))
            ? selectors.getScheduledVisits(state)
            : selectors.getSubmittedVisits(state),
        });
      }

      /**
       * A disabled row does nothing here either, so the rule doesn't rest on the button alone.
       */
      selectPractice({ event }: { event: unknown }): unknown {
        const { disabled, practice } = this.props;
        return disabled ? undefined : this.callProvidedCallback('onSelectPractice', { event, practice });
      }

      /**
       * Gives one line with the count, and a second about the first visit if there is one. If 2 of
       * 5 visits are at this practice, the count is 2 and the second line describes the earlier of
       * those two in the selector's order, as nothing is sorted here.
       */
      _describeVisits(): string[] {
        const visits = this.state.visits.filter(({ practice_id }) => practice_id === this.state.practice?.id);
        const count = this.langTerm('upcomingvisitscount_upcoming_visits', {
          upcomingVisitsCount: visits.length,
        });
        const [first] = visits;
        if (!first) return [count];
        const readiness = isVisitPatientWaiting(first) ? 'ready_to_join' : 'scheduled';
        // A missing confirmation outranks readiness: a visit whose patient is waiting still reads
        // as needing confirmation until that is given.
        const status = this.langTerm(first.needs_patient_confirmation ? 'needs_confirmation' : readiness);
        // Without a scheduled time, `joined` leaves the status on its own.
        return [count, joined(first.scheduled_at && moment(first.scheduled_at).format('lll'), status)];
      }

      renderInformation(): ReactNode {
        const { hideAddress, hidePendingVisits, disabled } = this.props;
        // The empty object stands in for a missing address, which leaves every part undefined and
        // so both address lines empty.
        const { line1, line2, city, state, zip } = this.state.address ?? {};
        // Empty text gives no element, so missing details take up no line.
        const line = (text: string | null | undefined, ...styles: (string | false | undefined)[]) =>
          text && (
            <AdvancedText key={text} numberOfLines={1} style={this.style('text', ...styles)}>
              {text}
            </AdvancedText>
          );
        // Dims the name and the address; the visit lines are drawn without it.
        const greyed = disabled && 'greyed';
        return (
          <ContainerView style={this.style('information')}>
            {line(this.state.practice?.name, 'name', greyed)}
            {!hideAddress &&
              [joined(line1, line2), joined(city, state, zip)].map((text) => line(text, greyed))}
            {!hidePendingVisits && this._describeVisits().map((text) => line(text))}
          </ContainerView>
        );
      }

      /**
       * `disabled` and `waiting` both block the button, but only `disabled` turns its caption to
       * "added". The index ends the test ID, as in `selectPractice0`; without an index there is no
       * suffix.
       */
      override render(): ReactNode {
        const { disabled, waiting, index } = this.props;
        return super.render(
          <ContainerView style={this.style('content')}>
            {this.renderInformation()}
            <Button
              caption={this.langTerm(disabled ? 'added' : 'select')}
              theme={disabled ? 'white' : 'default'}
              actionable={!disabled}
              eventID="selectPractice"
              testID={`selectPractice${index ?? ''}`}
              disabled={disabled || waiting}
              onPress={this.selectPractice}
            />
          </ContainerView>,
        );
      }
    },
  { parent: GenericRow },
);
