/*
 * Shows the price of a visit in an expandable row. The pricing and the price flow are worked out
 * from the visit by selectors in resolveState, and the render methods read them from the state.
 * The total is always shown; the breakdown below it and the arrow that folds it appear only in the
 * 'supported' flow. The groups and lines of the breakdown come from the BREAKDOWN table, where a
 * new amount needs just a label and a path.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, ExpandableRow, expandableRowStyles } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import type { TermKey } from '@/language';
import type { PriceFlow, Selectors, Visit } from '@/store';
import { formatMoney, get, readMoney } from '@/utils';

interface VisitPriceRowState {
  /**
   * Can be without a value, which the render methods allow for.
   */
  pricing: ReturnType<Selectors['getVisitPricing']>;
  priceFlow: PriceFlow;
}

/** By group: each label with the place of its amount in the pricing. */
const BREAKDOWN: [header: TermKey, lines: [label: TermKey, path: string][]][] = [
  [
    'cost_of_visit',
    [
      ['patient_responsibility', 'total'],
      ['calculated_copay', 'invoice.copay'],
      ['calculated_coinsurance', 'invoice.coinsurance'],
      ['fixed_price', 'invoice.fixed_price'],
    ],
  ],
  [
    'insurance_details',
    [
      ['deductible_remaining', 'deductible.remaining'],
      ['out_of_pocket_remaining', 'out_of_pocket.remaining'],
      ['out_of_pocket_price', 'invoice.out_of_pocket'],
    ],
  ],
];

/**
 * The active and inactive icons share one colour, so opening the row doesn't recolour the arrow.
 */
const visitPriceRowStyles = rarezeStyleFactory(
  (theme) => ({
    rowContainer: { flexBasis: 'auto' },
    title: theme.SECTION_MAIN,
    header: { ...theme.SECTION_SECONDARY, ...theme.FONT_SEMIBOLD, paddingTop: theme.DEFAULT_PADDING / 2 },
    line: { flexDirection: 'row', flexWrap: 'wrap', paddingTop: 2 },
    label: { ...theme.SECTION_SECONDARY, color: theme.GREY04_COLOR },
    value: theme.SECTION_SECONDARY,
    arrowContainer: { justifyContent: 'flex-start', paddingTop: 6 },
    arrowIconActive: { color: theme.GREY_COLOR },
    arrowIconInactive: { color: theme.GREY_COLOR },
  }),
  expandableRowStyles,
);

/** What a visit costs: one price, or the patient's share with what the insurer has worked out. */
export const VisitPriceRow = componentFactory(
  'VisitPriceRow',
  ({ Parent }) =>
    class VisitPriceRow extends Parent<{ visit: Visit }, VisitPriceRowState> {
      static override styleSheet = visitPriceRowStyles;
      /**
       * A row whose parent says nothing about it starts with the breakdown open.
       */
      static override defaultProps = { expanded: true };

      override resolveState(context: ResolveContext<{ visit: Visit }>): Values {
        const { state, selectors, props } = context;
        // The parent's values are resolved first and handed on together with the row's own, as the
        // expandable row needs its share of the state too.
        return this.own(super.resolveState(context), {
          pricing: selectors.getVisitPricing(state, props.visit),
          priceFlow: selectors.getVisitPriceFlow(state, props.visit),
        });
      }

      renderTotal(): ReactNode {
        return (
          <AdvancedText style={this.style('title')}>
            {this.state.pricing?.priceFormatted ?? '$0'}
          </AdvancedText>
        );
      }

      /**
       * The path leads into the pricing: 'deductible.remaining' reads remaining within deductible.
       * The label is also the React key, so it must be unique within its group.
       */
      renderDetailPrice(label: TermKey, path: string): ReactNode {
        // Compared with undefined below, not tested for truth, so that an amount of 0 is still
        // shown as money and only an absent one as not found.
        const amount = readMoney(get(this.state.pricing, path));
        return (
          <ContainerView key={label} style={this.style('line')}>
            <AdvancedText style={this.style('label')}>{this.langTerm(label, '{^term}: ')}</AdvancedText>
            <AdvancedText style={this.style('value')}>
              {amount === undefined ? this.langTerm('not_found') : formatMoney(amount)}
            </AdvancedText>
          </ContainerView>
        );
      }

      /**
       * Must follow the same condition as the breakdown in render, or the row would offer an arrow
       * with nothing to unfold.
       */
      override renderExpandArrow(args: { expanded: boolean }): ReactNode {
        return this.state.priceFlow === 'supported' ? super.renderExpandArrow(args) : null;
      }

      override render(): ReactNode {
        // Outside the 'supported' flow the expanded flag has no effect, and the total stands
        // alone.
        const isDetailed = this.state.priceFlow === 'supported' && this.isComponentFlag('expanded');
        return super.render(
          <>
            {this.renderTotal()}
            {isDetailed &&
              BREAKDOWN.map(([header, lines]) => (
                <ContainerView key={header}>
                  <AdvancedText style={this.style('header')}>{this.langTerm(header)}</AdvancedText>
                  {lines.map(([label, path]) => this.renderDetailPrice(label, path))}
                </ContainerView>
              ))}
          </>,
        );
      }
    },
  { parent: ExpandableRow },
);
