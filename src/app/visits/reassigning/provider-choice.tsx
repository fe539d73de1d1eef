/*
 * Provides the common base of the reassign modals: a searchable provider field, the chosen
 * provider in the state, and the confirm step that hands the choice to the opener. Choosing or
 * clearing in the field updates `selectedProvider`, and `onAssign` reads it from there when the
 * choice is confirmed. A modal built on this one places the field with `renderProviderField` and
 * can add to the result through `getAssignmentDetails`. The reassignment itself is left to the
 * opener's callback.
 */
import type { ComponentProps, ReactNode } from 'react';
import { AdvancedText, CLOSE_RESULT, ConfirmModal, ContainerView, LoadingSpinner } from '@/app/kit';
import { ProviderRow, SelectProviderField } from '@/app/people';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { getVisitPatientLocation, type User, type Visit } from '@/store';
import { get } from '@/utils';
import { providerChoiceModalStyles } from './provider-choice-styles';

export interface Reassignment {
  selectedProvider: User;
  /** The patient's state, where the person who reassigns has set it. */
  overriddenStateCode?: string | null;
}

export interface ReassignModalProps {
  visit: Visit;
  hideProviderAvailability?: boolean;
  /** Does the reassignment; the modal waits for it. */
  onAssign?: Handler<Reassignment>;
}

interface ProviderChoiceState {
  currentUserID?: number | null;
  /** The state in which the providers must be licensed. */
  stateCode?: string;
  /** Without an id while it is only a typed name. */
  selectedProvider?: Partial<User> | null;
}

/**
 * How many providers the field asks for at a time, unless the caller of `renderProviderField`
 * passes another size.
 */
const PAGE_SIZE = 10;

/** What both reassign modals are: a list of the other providers of the visit's type, of whom one is chosen. */
export const ProviderChoiceModal = componentFactory(
  'ProviderChoiceModal',
  ({ Parent }) =>
    class ProviderChoiceModal extends Parent<ReassignModalProps, ProviderChoiceState> {
      static override styleSheet = providerChoiceModalStyles;
      static override defaultProps = { allowScrolling: false };

      override resolveState(context: ResolveContext<ReassignModalProps>): Values {
        const { state, selectors, props } = context;
        // The state code comes from the visit in the props, so it is worked out anew whenever the
        // state is resolved. It is undefined for a visit without a known patient location.
        return this.own(super.resolveState(context), {
          currentUserID: selectors.getCurrentUserID(state),
          stateCode: getVisitPatientLocation(props.visit).state,
        });
      }

      onProviderSelected(provider: unknown) {
        // A new choice answers the complaint about a missing provider, so the error goes away
        // before the choice is stored.
        this.clearModalError();
        // The field's value is untyped. It may be a stored user, a bare typed name or null, which
        // is why `onAssign` checks for an id.
        this.setState({ selectedProvider: provider as Partial<User> | null });
      }

      clearSelectedUser() {
        this.setState({ selectedProvider: null });
      }

      /** What the opener is told besides the provider. */
      getAssignmentDetails(): Omit<Reassignment, 'selectedProvider'> {
        return {};
      }

      /**
       * Checks the choice, then waits for the opener to finish. A callback that fails makes this
       * promise reject, since nothing here catches the error.
       */
      async onAssign(): Promise<false> {
        const { selectedProvider } = this.state;
        // Having an object isn't enough: a typed name such as `{ name: 'Lee' }` has no id and ends
        // in the error, just like null.
        if (!selectedProvider?.id) this.showModalError(this.langTerm('please_select_a_provider'));
        else {
          // The details are typed without `selectedProvider`, so an override can add the patient's
          // state but isn't meant to replace the provider.
          const assignment = { selectedProvider, ...this.getAssignmentDetails() };
          // The modal counts as waiting under the key `assign` until the opener's handler has
          // settled.
          await this.waitOn('assign', () => this.resolve('onAssign', CLOSE_RESULT.confirmed, assignment));
        }
        // The result is false both after an error and after an assignment, so a caller can't tell
        // the two apart by it.
        return false;
      }

      onCancel() {
        // Closes with the denied result, so the opener can tell this from a confirmed choice.
        return this.close({ result: CLOSE_RESULT.denied });
      }

      renderLoadingSpinner(): ReactNode {
        return (
          <ContainerView style={this.style('listMessage')}>
            <LoadingSpinner size="small" />
          </ContainerView>
        );
      }

      renderNoProviderMessage(): ReactNode {
        return (
          <ContainerView style={this.style('listMessage')}>
            <AdvancedText style={this.style('contentTextSemibold')}>
              {this.langTerm('no_provider_found')}
            </AdvancedText>
            <AdvancedText style={this.style('contentText')}>{this.langTerm('please_search_by')}</AdvancedText>
            <AdvancedText style={this.style('contentText')}>
              {this.langTerm('first_last_name', '• {term}')}
            </AdvancedText>
          </ContainerView>
        );
      }

      /**
       * Without a user it gives back undefined and no row is drawn. The row isn't selectable
       * itself. Waiting data stays hidden unless the second argument asks for it.
       */
      renderProviderRow({ user }: { user?: User }, showWaitingData = false): ReactNode {
        return (
          user && (
            <ProviderRow
              provider={user}
              hidePracticeName
              hideCopayAmount
              showWaitingData={showWaitingData}
              rowSelectable={false}
            />
          )
        );
      }

      /**
       * The caller's props are spread last, so they override any default set here, including the
       * handlers. Replacing `onChange` or `onClearIconPress` cuts the link to `selectedProvider`,
       * unless the replacement calls the methods of this class.
       */
      renderProviderField(props: ComponentProps<typeof SelectProviderField>): ReactNode {
        const { visit, hideProviderAvailability } = this.props;
        const { currentUserID } = this.state;
        // The current user is left out of the list: id 7 gives `[7]`, no id gives an empty array.
        // The array is memoized so that rendering again with the same id passes the same one.
        return (
          <SelectProviderField
            // A new key empties the field when the state changes.
            key={get<string>(props.filters, 'state')}
            field="provider"
            testID="searchByName"
            visitTypeID={visit.visit_type_id ?? undefined}
            skipLoadingUserIDs={this.memoizeWithCacheID('skipped', (id) => (id ? [id] : []), currentUserID)}
            pageSize={PAGE_SIZE}
            forcePopupVisible
            reloadUsers
            responsive
            selectUnschedulableProviders
            showSearchIcon
            hideProviderAvailability={hideProviderAvailability}
            popupContainerStyle={this.style('providerList')}
            emptyMessage={this.renderNoProviderMessage}
            renderLoadingSpinner={this.renderLoadingSpinner}
            renderProviderRow={this.renderProviderRow}
            onClearIconPress={this.clearSelectedUser}
            onChange={this.onProviderSelected}
            {...props}
          />
        );
      }
    },
  { parent: ConfirmModal },
);
