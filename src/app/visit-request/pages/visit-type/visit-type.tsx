/*
 * Lets the patient choose a visit type, for a new request as well as for one being edited. A new
 * request first loads some rows beside the insurance check, and then takes a detour, settles the
 * sole choice or opens the page with those rows. Later rows come through the same loader, which
 * writes the types to the store, where the page's state reads them. A choice updates the open
 * request if need be, then the session, and only then leads to the next page.
 */
import type { ReactNode } from 'react';
import {
  ContainerView,
  DataSource,
  type LoadAnswer,
  type LoadRequest,
  type RowRenderArguments,
} from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration, type RouteHookArguments, type RouteTarget } from '@/navigation';
import type { Store, VisitType } from '@/store';
import { NoProviders } from '../../no-providers/no-providers';
import { changeVisitType } from '../../request/change-visit';
import { getOpenRequest, type RequestWorker } from '../../request/create-visit';
import { checkInsurance } from '../../request/insurance-check';
import { handOverToReview } from '../../request/review';
import { VisitTypeRow } from '../../visit-type-row/visit-type-row';
import { listPageStyles } from '../request-page-styles';
import { renderWideHeader } from '../wide-header';

interface VisitTypeState {
  visitTypes: readonly VisitType[];
  /** The published types that have a provider to offer. */
  availableProviders: readonly VisitType[];
}

/**
 * Narrower than LoadRequest, so that enterNewRequest can ask with a plain offset and limit while
 * the data source passes its full request.
 */
type PageRequest = Pick<LoadRequest, 'offset' | 'limit'> & { onlyIDs?: boolean };

/**
 * The worker is the application before the page exists and the page itself afterwards. Missing
 * totals fall back to the number of rows received, so 3 types without a total count as a complete
 * set of 3, and no answer at all as an empty one.
 */
async function loadVisitTypes(worker: RequestWorker, store: Store, { offset, limit, onlyIDs }: PageRequest) {
  const userID = store.selectors.getCurrentUserID(store.getState());
  const answer = await worker.rarezeAPI('getVisitTypes', {
    offset,
    limit,
    userID,
    fields: onlyIDs ? ['id'] : undefined,
  });
  // An answer with nothing but IDs holds incomplete records and is kept out of the store. The wait
  // matters to enterNewRequest, which reads the types back from the store right afterwards.
  if (!onlyIDs) await store.multiDispatchUpdate({ data: answer?.data });
  const items = answer?.data.visit_types ?? [];
  return {
    items,
    total: answer?.meta.total ?? items.length,
    totalInSet: answer?.meta.total_in_set ?? items.length,
  };
}

/** Leads on at once when there is only one type to choose, and otherwise hands the page its first rows. */
async function enterNewRequest(args: RouteHookArguments): Promise<RouteTarget | undefined> {
  const { app, store, selectors, direction, navigationService } = args;
  if (!app) return undefined;
  // The insurance pages reset the way back, and the back button would leave the application.
  if (navigationService.getCurrentPage() !== 'VerifyLocationPage')
    navigationService.stackPush('requestVisit/ChoosePatientPage', { updatePage: false });
  // Both run at once to shorten the wait. A failed load ends as undefined, while a failed
  // insurance check rejects the whole hook.
  const [first, detour] = await Promise.all([
    // The page asks once more, and tells of a failure.
    loadVisitTypes(app, store, { offset: 0, limit: 20 }).catch(() => undefined),
    checkInsurance(args, { asksForMissing: true }),
  ]);
  // A detour wins over the rows. With neither, the result is undefined, so no first rows are
  // handed over.
  if (detour || !first) return detour;
  // The second name just tells whether there is another choice. Types without available providers
  // don't count as one.
  const [only, other] = first.items.filter((visitType) => visitType.has_available_providers);
  // With 20 rows of a set of 35, a single available type proves nothing, since the other 15 may
  // hold more.
  const isWhole = first.items.length >= first.totalInSet;
  // On the way back the page has to show, or a patient returning from the providers would be sent
  // straight forward again.
  if (only && !other && isWhole && direction !== 'back') {
    await app?.enterSession({ currentVisitTypeID: only.id });
    return { page: 'SelectProviderPage' };
  }
  // The IDs say which rows belong to this first load, and the items are the store's records for
  // them, possibly among others.
  const props = {
    dataSourceDefaultItemTotal: first.total,
    dataSourceDefaultSetTotal: first.totalInSet,
    dataSourceDefaultItemFilterIDs: first.items.map(({ id }) => id),
    dataSourceDefaultItems: selectors.getVisitTypes(store.getState()),
  };
  return { page: 'VisitTypePage', props };
}

const route: RouteDeclaration = {
  area: 'visitType',
  title: { term: 'visit_type' },
  pageType: 'patient-home',
  next: { page: 'SelectProviderPage' },
};

pageFactory(
  listPageStyles,
  'VisitTypePage',
  ({ Parent }) =>
    class VisitTypePage extends Parent<object, VisitTypeState> {
      static override defaultProps = { disableSceneScrolling: true };

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          visitTypes: selectors.getVisitTypes(state),
          availableProviders: selectors.getVisitTypesWithAvailableProviders(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        this.switchToNuv('patient/intake/select_patient', undefined, 'VisitTypePage');
      }

      override getPageHeaderProps() {
        return super.getPageHeaderProps({ pageTitle: this.langTerm('select_a_visit') });
      }

      /**
       * An edit goes back to the review. If the handover yields nothing, or in the other flow, it
       * is an ordinary step back.
       */
      override onBack(): unknown {
        return (this.isCurrentFlow('editVisit') && handOverToReview(this)) || this.navigateBack();
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override getDataSourceItems(): readonly VisitType[] {
        return this.state.visitTypes;
      }

      override async onDataSourceLoadItems(request: LoadRequest): Promise<LoadAnswer | undefined> {
        const store = this.getStore();
        return store && loadVisitTypes(this, store, request);
      }

      /**
       * A tap is dropped while data is still being worked on, so that two choices don't overlap.
       * Navigation waits for the action, because the next page depends on the type in the session.
       */
      async onSelectVisitType({ visitType }: { visitType: VisitType }): Promise<void> {
        if (this.isWaiting('data')) return;
        await this.runDataAction('updateVisitType', visitType.id);
        await this.navigateNext();
      }

      /**
       * The request changes before the session does, so if changeVisitType fails, the session
       * keeps the former type. During an edit, or without an open request, the choice goes to the
       * session alone.
       */
      async updateVisitTypeAction(visitTypeID: number): Promise<void> {
        const store = this.getStore();
        if (!store) return;
        const visit = getOpenRequest(store);
        // An edit saves the type together with its provider, so that the review never shows a pair that doesn't fit.
        if (visit && !this.isCurrentFlow('editVisit')) await changeVisitType(this, store, visit, visitTypeID);
        await this.enterSession({ currentVisitTypeID: visitTypeID });
      }

      override renderDataSourceRow({ item, index, key }: RowRenderArguments): ReactNode {
        return (
          <VisitTypeRow
            key={key}
            index={index}
            visitType={item as VisitType}
            onSelect={this.onSelectVisitType}
          />
        );
      }

      override renderDataSourceFooter(): ReactNode {
        return (
          <>
            {this.renderDataSourceSeparator({ key: 'last' })}
            {super.renderDataSourceFooter()}
          </>
        );
      }

      override render(): ReactNode {
        // Emptiness is judged only once rows have been loaded and no more are to come. Otherwise
        // the notice would show before the first answer, or while a later page could still bring a
        // type with providers.
        const isWhole = this.getDataSourceItemFilterIDs() && !this._hasMore();
        const isEmpty = isWhole && this.state.availableProviders.length === 0;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {renderWideHeader(this)}
            {isEmpty ? <NoProviders /> : this.renderDataSource()}
          </ContainerView>,
        );
      }
    },
  () => ({
    requestVisit: { ...route, willMount: enterNewRequest },
    editVisit: { ...route, willMount: (args) => checkInsurance(args, { asksForMissing: false }) },
  }),
  { mixins: [DataSource] },
);
