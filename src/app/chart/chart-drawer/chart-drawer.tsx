/*
 * Shows the current visit's patient above the chart. Both the patient and the signed flag are read
 * from the store, and that one flag decides whether the chart is open for writing or takes addenda
 * only. The handlers given to the chart just confirm with a toast; they store nothing themselves.
 */
import type { ReactNode } from 'react';
import { ContainerView } from '@/app/kit';
import { PatientRow } from '@/app/people';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { isVisitSigned, type User } from '@/store';
import { ChartFragment } from '../chart-fragment/chart-fragment';

const chartDrawerStyles = rarezeStyleFactory(() => ({ container: { flex: 1 } }));

/** The chart within a call on a phone. */
export const ChartDrawer = componentFactory(
  'ChartDrawer',
  ({ Parent }) =>
    class ChartDrawer extends Parent<{}, { patient: User | undefined; isSigned: boolean }> {
      static override styleSheet = chartDrawerStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          patient: selectors.getCurrentVisitPatient(state),
          isSigned: isVisitSigned(selectors.getCurrentVisit(state)),
        });
      }

      /**
       * Writes nothing, so it must be called after the signing has succeeded.
       */
      onSignNow(): void {
        this.showToastSuccess(this.langTerm('notes_signed_successfully'));
      }

      /**
       * Also serves as onSaveTemplate, so saving a template shows this same message.
       */
      onSaveNow(): void {
        this.showToastSuccess(this.langTerm('notes_saved_successfully'));
      }

      override render(): ReactNode {
        // A signed visit sets viewOnly and showAddendum together, and an unsigned one clears both.
        const { patient, isSigned } = this.state;
        return (
          <ContainerView
            layoutContext="main"
            className={this.getRootClassName()}
            style={this.style('container')}
          >
            {patient && <PatientRow patient={patient} rowSelectable={false} />}
            <ChartFragment
              viewOnly={isSigned}
              showAddendum={isSigned}
              onSignNow={this.onSignNow}
              onSaveNow={this.onSaveNow}
              onSaveTemplate={this.onSaveNow}
            />
          </ContainerView>
        );
      }
    },
);
