/*
 * Shows a visit's chart in the shared panel and reports saving and signing with toasts. The
 * signature decides the mode: a signed visit is view-only and offers an addendum. The chart is
 * passed to the parent's `render` as its content.
 */
import type { ReactNode } from 'react';
import { PanelBase, panelBaseStyles } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { isVisitSigned } from '@/store';
import { ChartFragment } from '../chart-fragment/chart-fragment';
import { getChartQuestions } from '../document/chart-document';

const chartPanelStyles = rarezeStyleFactory(
  (theme) => ({ container: { paddingHorizontal: theme.DEFAULT_PADDING / 2 } }),
  [panelBaseStyles],
);

/** The chart tab of the current visit's side bar. */
export const ChartPanel = componentFactory(
  'ChartPanel',
  ({ Parent }) =>
    class ChartPanel extends Parent<{ showTitle?: boolean }, { requiredField: boolean }> {
      static override styleSheet = chartPanelStyles;

      /**
       * One required question is enough to make `requiredField` true. A practice without questions
       * gets false, and with it the plain message.
       */
      override resolveState(context: ResolveContext): Values {
        const questions = getChartQuestions(context.selectors.getCurrentPractice(context.state));
        return this.own(super.resolveState(context), {
          requiredField: questions.some(({ required }) => required),
        });
      }

      onSignNow(): void {
        this.showToastSuccess(this.langTerm('notes_signed_successfully'));
      }

      /**
       * The wording depends on whether the practice has required questions, not on whether they
       * have been answered. Saved templates are reported here too.
       */
      onSaveNow(): void {
        this.showToastSuccess(
          this.langTerm(
            this.state.requiredField ? 'notes_saved_success_required_fields' : 'notes_saved_successfully',
          ),
        );
      }

      /**
       * The title has to be asked for: without `showTitle` none is drawn.
       */
      override renderTitle(...args: Parameters<PanelBase['renderTitle']>): ReactNode {
        return this.props.showTitle ? super.renderTitle(...args) : null;
      }

      override render(): ReactNode {
        const isSigned = isVisitSigned(this.state.visit);
        return super.render(
          <ChartFragment
            viewOnly={isSigned}
            showAddendum={isSigned}
            onSignNow={this.onSignNow}
            onSaveNow={this.onSaveNow}
            onSaveTemplate={this.onSaveNow}
          />,
        );
      }
    },
  { parent: PanelBase },
);
