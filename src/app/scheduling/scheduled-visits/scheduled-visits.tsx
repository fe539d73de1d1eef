/*
 * Shows a patient's visits as rows with picture, name, time and the actions that fit. Resolving
 * the state joins the visits from the props with provider and patient from the store, and
 * rendering then works from these rows. A press goes back to the owner through a callback that
 * carries the visit; nothing is changed here. Joining also runs under a wait that disables its
 * button.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { Button, Icon, List, LoadingSpinner } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  Image,
  type ResolveContext,
  Text,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import type { TermKey } from '@/language';
import { getTinyAvatar, type User, type Visit } from '@/store';
import { scheduledVisitsStyles } from './scheduled-visits-styles';

interface ScheduledVisitsProps {
  visits?: readonly Visit[];
  /**
   * Goes before everything else: while it is set the spinner shows, even if there are visits
   * already.
   */
  awaitingData?: boolean;
  onCancel?: Handler<[visit: Visit]>;
  /** Also for a visit that is to be confirmed. */
  onReschedule?: Handler<[visit: Visit]>;
  onJoin?: Handler<[visit: Visit]>;
}

/**
 * What a row needs for drawing. The provider is required, while a missing patient just leaves its
 * line empty.
 */
interface Row {
  visit: Visit;
  provider: User;
  patient?: User;
}

/** A patient's scheduled visits, each with the actions that it allows. The owner carries them out. */
export const ScheduledVisits = componentFactory(
  'ScheduledVisits',
  ({ Parent }) =>
    class ScheduledVisits extends Parent<ScheduledVisitsProps, { rows: readonly Row[] }> {
      static override styleSheet = scheduledVisitsStyles;

      override resolveState(context: ResolveContext<ScheduledVisitsProps>): Values {
        const { state, selectors, props } = context;
        // A visit whose provider the store doesn't hold is left out, since picture, name and
        // actions all depend on the provider. With visits for providers 2 and 9 and only 2 loaded,
        // one row results; the other appears once its provider resolves.
        const rows = (props.visits ?? []).flatMap((visit) => {
          const provider = selectors.getProvider(state, visit.preferred_physician_id);
          return provider ? [{ visit, provider, patient: selectors.getVisitPatient(state, visit) }] : [];
        });
        return this.own(super.resolveState(context), { rows });
      }

      /**
       * The wait belongs to the component and not to a row, so while one visit is being joined the
       * join buttons of the other rows are disabled, too.
       */
      onJoin(visit: Visit): Promise<unknown> {
        return this.waitOn('transition', () => this.callProvidedCallback('onJoin', [visit]));
      }

      renderAction(
        label: TermKey,
        icon: string,
        callback: 'onCancel' | 'onReschedule',
        visit: Visit,
      ): ReactNode {
        return (
          <TouchableOpacity
            role="button"
            style={this.style('action')}
            onPress={() => this.callProvidedCallback(callback, [visit])}
          >
            <Icon icon={icon} style={this.style('actionIcon')} />
            <Text style={this.style('actionLabel')}>{this.langTerm(label)}</Text>
          </TouchableOpacity>
        );
      }

      renderActions({ visit, provider }: Row): ReactNode {
        // Any state other than 'scheduled' leads to the join button alone, so an 'impending' visit
        // can be neither cancelled nor moved from here.
        if (visit.state !== 'scheduled') {
          return (
            <View style={this.style('joinColumn')}>
              <Button
                caption={this.langTerm('join')}
                eventID="joinScheduledVisit"
                leftIcon="fas-fa-video"
                internalContainerStyle={this.style('join')}
                disabled={this.isWaiting()}
                onPress={() => this.onJoin(visit)}
              />
            </View>
          );
        }
        // Confirming takes the place of rescheduling and shares its callback, so the owner has to
        // look at the visit to tell the two apart. It is offered even if the provider has no
        // scheduling available: with the flag set and is_scheduling_available missing, the row
        // shows Cancel and Confirm.
        const mustConfirm = visit.needs_patient_confirmation;
        return (
          <>
            {provider.scheduled_visits_cancelable_for_patients !== false &&
              this.renderAction('cancel', 'fas-fa-times-circle', 'onCancel', visit)}
            {(mustConfirm || provider.is_scheduling_available) &&
              this.renderAction(
                mustConfirm ? 'confirm' : 'reschedule',
                'fal-fa-calendar-plus',
                'onReschedule',
                visit,
              )}
          </>
        );
      }

      renderRow(row: Row): ReactNode {
        const { visit, provider, patient } = row;
        // The language's term serves as the moment pattern, with L and LT put in for the locale's
        // date and time. Plain words in the term need square brackets, or moment would read their
        // letters as tokens.
        const time = moment(visit.scheduled_at);
        return (
          <View key={visit.id} style={this.style('row')}>
            <View style={this.style('pictureColumn')}>
              <Image source={{ uri: getTinyAvatar(provider) }} style={this.style('picture')} />
            </View>
            <View style={this.style('texts')}>
              <Text numberOfLines={1} style={this.style('name')}>
                {provider.full_name_with_prefix}
              </Text>
              <Text style={this.style('text')}>
                {time.format(this.langTerm('date_at_time', { date: 'L', time: 'LT' }))}
              </Text>
              <Text style={this.style('text')}>{patient?.full_name}</Text>
            </View>
            {this.renderActions(row)}
          </View>
        );
      }

      override render(): ReactNode {
        if (this.props.awaitingData) return <LoadingSpinner />;
        // Also the case when visits were given but none of their providers is known.
        if (this.state.rows.length === 0) return null;
        return (
          <List
            data={this.state.rows}
            renderItem={({ item }) => this.renderRow(item as Row)}
            renderSeparator={() => <View style={this.style('separator')} />}
          />
        );
      }
    },
);
