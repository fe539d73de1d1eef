/*
 * Lists the terms agreements of the master user, loaded in portions. `DataSource` asks
 * `onDataSourceLoadItems` for a portion; the answer's data goes into the store, from which
 * `resolveState` selects the agreements that `getDataSourceItems` gives back to the list. The
 * header is drawn here and the rows by `AgreementRow`; they line up because both use
 * `agreementsStyles`.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  ContainerView,
  DataSource,
  type LoadAnswer,
  type LoadRequest,
  type RowRenderArguments,
} from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { TermsAgreement, User } from '@/store';
import { toNumber } from '@/utils';
import { AccountPanel } from '../account-panel';
import { AgreementRow } from './agreement-row';
import { agreementsStyles } from './agreements-styles';

interface AgreementsPanelState {
  masterUser: User | undefined;
  termsAgreements: readonly TermsAgreement[];
}

/**
 * Each name is at once the term of a caption and the style for a width, so a new column needs
 * both, besides a cell in `AgreementRow`.
 */
const COLUMNS = ['date', 'time', 'practice_name', 'agreement_name'] as const;

/** The terms that the account's holder has accepted. */
export const AgreementsPanel = componentFactory(
  'AgreementsPanel',
  ({ Parent }) =>
    class AgreementsPanel extends Parent<{}, AgreementsPanelState> {
      static override styleSheet = agreementsStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          masterUser: selectors.getMasterUser(state),
          termsAgreements: selectors.getMasterUserTermsAgreements(state),
        });
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override dataSourceFixedHeader(): boolean {
        return true;
      }

      override getDataSourceItems(): readonly TermsAgreement[] {
        return this.state.termsAgreements;
      }

      override async onDataSourceLoadItems({ offset, limit, onlyIDs }: LoadRequest): Promise<LoadAnswer> {
        const userID = this.state.masterUser?.id;
        // Before the user is known there is nobody to ask for, so the list gets an empty answer
        // without a request.
        if (!userID) return { items: [] };
        const fields = onlyIDs ? ['id'] : undefined;
        const answer = await this.rarezeAPI('getUserTermsAgreements', { userID, offset, limit, fields });
        // With `onlyIDs` the records are asked for with nothing but their ID. They are returned to
        // the caller and kept out of the store, whose agreements the rows are drawn from.
        if (!onlyIDs) await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        // A missing answer counts as an empty one, so `items` is an array in either case.
        const items = answer?.data.terms_agreements ?? [];
        return {
          items,
          total: toNumber(answer?.meta?.total, items.length),
          totalInSet: toNumber(answer?.meta?.total_in_set, items.length),
        };
      }

      /**
       * Nothing is drawn for an empty list. `render` leaves out the `box` style then too, so no
       * empty frame remains.
       */
      override renderDataSourceEmptyList(): ReactNode {
        return null;
      }

      /**
       * The empty last cell takes the same width of 44 as the link's cell in a row. Without it the
       * captions would spread wider than the texts below them.
       */
      override renderDataSourceHeader({ key }: { key: string }): ReactNode {
        return (
          <ContainerView key={key} style={this.style('line')}>
            {COLUMNS.map((column) => (
              <AdvancedText key={column} style={this.style('strongText', 'cell', column)}>
                {this.langTerm(column, '{^^term}')}
              </AdvancedText>
            ))}
            <ContainerView style={this.style('action')} />
          </ContainerView>
        );
      }

      override renderDataSourceRow({ item, index, key }: RowRenderArguments): ReactNode {
        return <AgreementRow key={key} agreement={item as TermsAgreement} index={index} />;
      }

      override render(): ReactNode {
        return super.render(
          <>
            {this.renderHeader('agreements')}
            <ContainerView style={this.style(this.dataSourceHasItems() && 'box')}>
              {this.renderDataSource()}
            </ContainerView>
          </>,
        );
      }
    },
  { parent: AccountPanel, mixins: [DataSource] },
);
