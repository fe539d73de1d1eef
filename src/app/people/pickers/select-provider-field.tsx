/*
 * Lists providers from one of two sources, the members of a visit type or a practice's providers,
 * and draws each with a term for their availability. Both loaders return the same page shape, so
 * the shared picker needn't know which one ran; the one for members also writes the memberships
 * into the store. Availability is judged by one function for the row's term, its muted style and
 * the closing of the list, so the three agree. Choosing sets the value first and then closes the
 * list only if the provider can be seen, unless a prop lifts that condition.
 */
import type { ReactNode } from 'react';
import { AdvancedText } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';
import type { ID, User } from '@/store';
import { toNumber } from '@/utils';
import { type InformationArguments, ProviderRow } from '../provider-row/provider-row';
import { Picker } from './picker';
import { ALL_ID } from './picker-search';
import type { PageRequest, PickedRecord, PickerPage } from './picker-types';
import { getProviderAvailability } from './provider-availability';

/**
 * What a custom row is drawn from. The "All" entry is described in the same way, so a renderer may
 * receive an id that belongs to no provider.
 */
export interface ProviderRowDescription {
  user: User;
  userID: ID;
  index: number;
  isAvailable: boolean;
  selected: boolean;
}

export interface SelectProviderFieldProps {
  /** The members of a visit type, or all providers of a practice. */
  source?: 'visitType' | 'practice';
  /** The store's current ones when absent. */
  visitTypeID?: ID | null;
  practiceID?: ID | null;
  /** With "all", a provider who is there now but has no schedule counts as not available. */
  availability?: string;
  /** Choosing a provider who is not available closes the list, too. */
  selectUnschedulableProviders?: boolean;
  /**
   * Drops both the availability term and the muted style; the closing of the list after a choice
   * still goes by availability.
   */
  hideProviderAvailability?: boolean;
  /** Sent with the request for members; a change loads the list anew. */
  sortBy?: object;
  /**
   * Entries that are null or undefined are not sent.
   */
  filters?: object;
  skipLoadingUserIDs?: readonly (ID | null | undefined)[];
  /** Fetches every provider anew, also those that the list holds. */
  reloadUsers?: boolean;
  /** The row takes the press itself. */
  enableOnSelectOnMobile?: boolean;
  /**
   * Replaces the whole row, including that of the "All" entry.
   */
  renderProviderRow?(row: ProviderRowDescription): ReactNode;
  /** Told of a choice before it is taken; false refuses it. */
  onSelectUser?: Handler<{ event: unknown; user: User }>;
}

/** Finds a provider by name. Its value is the provider's user record. */
export const SelectProviderField = componentFactory(
  'SelectProviderField',
  ({ Parent }) =>
    class SelectProviderField extends Parent<SelectProviderFieldProps> {
      static override defaultProps: object = { source: 'visitType', testID: 'select-provider-text-field' };

      override onPropsUpdated(props: this['props'], previous: this['props'] | undefined, initial: boolean) {
        super.onPropsUpdated(props, previous, initial);
        // The first props have nothing to be compared with and cause no reload here. Later ones
        // are compared by content, so a new object with equal contents keeps the loaded list.
        if (previous && describeRequest(props) !== describeRequest(previous)) this.refreshDataSource();
      }

      // ---------------------------------------------------------------- loading

      override fetchPage(request: PageRequest): Promise<PickerPage> {
        // Every source other than "practice" is treated as a visit type.
        return this.props.source === 'practice'
          ? this.getProvidersAction(request)
          : this.getVisitTypeProvidersAction(request);
      }

      /**
       * The prop wins unless it is null or undefined. The store is read at each request, so a page
       * loaded after a change of practice uses the new one.
       */
      _getPracticeID() {
        return (
          this.props.practiceID ??
          this.getStore(({ state, selectors }) => selectors.getCurrentPracticeID(state))
        );
      }

      async getProvidersAction(request: PageRequest): Promise<PickerPage<User>> {
        const answer = await this.rarezeAPI('searchProviders', {
          ...request,
          practiceID: this._getPracticeID(),
        });
        const items = answer?.data.users ?? [];
        // A missing total makes this page count as the end of the list.
        return { items, total: answer?.meta.total, totalInSet: answer?.meta.total_in_set ?? items.length };
      }

      /**
       * Asks for one page of members, stores their memberships and returns the users among them as
       * rows. The list's current records go along with the request unless reloadUsers is set.
       */
      async getVisitTypeProvidersAction(request: PageRequest): Promise<PickerPage<User>> {
        const { sortBy, filters = {}, skipLoadingUserIDs, reloadUsers } = this.props;
        const visitTypeID =
          this.props.visitTypeID ??
          this.getStore(({ state, selectors }) => selectors.getCurrentVisitTypeID(state));
        // Without a visit type there is nothing to ask for: the empty page with a total of 0 ends
        // the loading without a request.
        if (!visitTypeID) return { items: [], totalInSet: 0 };
        // The loose comparison drops null and undefined but keeps false, 0 and an empty text: { a:
        // null, b: false } is sent as { b: false }. If nothing is left, the filters are sent as
        // undefined and not as an empty object.
        const given = Object.entries(filters).filter(([, value]) => value != null);
        const answer = await this.rarezeAPI('getVisitTypeMemberships', {
          ...request,
          visitTypeID,
          practiceID: this._getPracticeID(),
          loadedProviders: reloadUsers ? null : (this.state.records as readonly User[]),
          sorting: sortBy,
          filters: given.length > 0 ? Object.fromEntries(given) : undefined,
          skipLoadingUserIDs,
          includeWaitingData: true,
        });
        // They say how long a visit with this provider takes, and what it costs.
        const { visit_type_memberships = [] } = answer?.data ?? {};
        // Awaited before the page is returned, so the memberships are handed to the store before
        // the picker gets the rows that belong to them.
        await this.getStore()?.multiDispatchUpdate({ data: { visit_type_memberships } });
        const items = answer?.data.users ?? [];
        // The totals count memberships. Where the count within the set is missing, the end of this
        // page stands in: offset 20 with 5 users gives 25, so no further page is expected.
        return {
          items,
          total: toNumber(answer?.meta.total_visit_type_memberships),
          totalInSet: toNumber(
            answer?.meta.total_visit_type_memberships_in_set,
            request.offset + items.length,
          ),
        };
      }

      // ---------------------------------------------------------------- choosing

      isProviderAvailable(provider: User): boolean {
        // A provider who can be seen by appointment only counts as available here, too.
        return getProviderAvailability(provider, this.props.availability) !== 'no_availability';
      }

      /**
       * Does the base method's work itself, because the value has to be set even when the list
       * stays open. A provider without flags becomes the value and the list remains; one who is
       * there now also finishes the choice.
       */
      override chooseRecord(event: unknown, user: User): void {
        if (this.callProvidedCallback('onSelectUser', { event, user }) === false) return;
        this.setRecord(user, { userInitiated: true, event });
        // The "All" entry has no availability of its own, so it is named separately; otherwise
        // choosing it would leave the list open.
        if (this.props.selectUnschedulableProviders || isAllEntry(user) || this.isProviderAvailable(user))
          this.finishChoice(event);
      }

      // ---------------------------------------------------------------- drawing

      renderProviderInformation({ ref, ...values }: InformationArguments): ReactNode {
        // The row passes itself as ref, so its usual information is drawn first and the term added
        // below. The result serves both as the style variant and as the key of the translated
        // term.
        const availability = getProviderAvailability(values.provider, this.props.availability);
        return (
          <>
            {ref.renderInformation({ ...values, hidePracticeName: true })}
            <AdvancedText style={this.style('availability', availability)}>
              {this.langTerm(availability)}
            </AdvancedText>
          </>
        );
      }

      override renderRecord(user: User, index: number, selected: boolean): ReactNode {
        const { renderProviderRow, hideProviderAvailability, enableOnSelectOnMobile } = this.props;
        const isAvailable = this.isProviderAvailable(user);
        // Asked before the "All" check, which is why custom rows cover that entry.
        if (renderProviderRow)
          return renderProviderRow({ user, userID: user.id, index, isAvailable, selected });
        // No provider stands behind this entry, so it is drawn as plain text without an
        // availability term.
        if (isAllEntry(user)) return this.getRecordName(user);
        // The same style goes to the name, practice and specialty, so the row is muted as a whole.
        const muted = this.style(!isAvailable && !hideProviderAvailability && 'providerNotAvailable');
        return (
          <ProviderRow
            provider={user}
            index={index}
            providerNameStyle={muted}
            practiceNameStyle={muted}
            specialtyStyle={muted}
            renderInformation={hideProviderAvailability ? undefined : this.renderProviderInformation}
            onSelect={enableOnSelectOnMobile ? ({ event }) => this.chooseRecord(event, user) : undefined}
          />
        );
      }

      override getMenuProps() {
        return { ...super.getMenuProps(), testID: 'select-provider-popup' };
      }
    },
  { parent: Picker },
);
/**
 * Shares its name with the constant, so the field can also be used as a type, as in
 * createRef<SelectProviderField>().
 */
export type SelectProviderField = InstanceType<typeof SelectProviderField>;

/**
 * Goes by the id alone, since the entry passes through the same methods as real providers.
 */
const isAllEntry = ({ id }: PickedRecord) => id === ALL_ID;

/** Owners write `filters` in place, so the objects differ at each drawing while their contents don't. */
const describeRequest = ({ visitTypeID, sortBy, filters }: SelectProviderFieldProps) =>
  JSON.stringify([visitTypeID, sortBy, filters]);
