/*
 * Shows the patient list as a full-height page for staff and opens a chart when a row is picked.
 * Picking a row updates the stored `phi`, enters a session for that patient and then navigates, in
 * that order.
 */
import type { ReactNode } from 'react';
import { phiForUser } from '@/api';
import { staffMenuItem } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { rarezeStyleFactory, type StyleSheet } from '@/framework';
import { pageFactory } from '@/navigation';
import { type PatientSelection, PatientsPanel } from '../../patients-panel/patients-panel';

/**
 * `minHeight: 0` lets the list shrink below the height of its content, so that it can scroll
 * inside the page, whose own scrolling is disabled.
 */
const myPatientsStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(() => ({ list: { flex: 1, minHeight: 0, alignSelf: 'stretch' } }), baseSheet);

/** The patient list as a page of its own; a row leads to that patient's chart. */
pageFactory(
  myPatientsStyles,
  'MyPatientsPage',
  ({ Parent }) =>
    class MyPatientsPage extends Parent {
      static override defaultProps = { disableSceneScrolling: true };

      async onSelectPatient({ patient }: PatientSelection): Promise<void> {
        // A patient without a health document gives an empty list, which is dispatched all the
        // same.
        const phi = patient.vault_health_doc_id ? [phiForUser(patient)] : [];
        void this.getStore()?.multiDispatchUpdate({ data: { phi } });
        // Awaited so that the chart opens only after the session has been entered; if this fails,
        // the page does not change.
        await this.enterSession({ selectedUserID: patient.id });
        await this.navigateTo({ page: 'PatientChartPage' });
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('list')}>
            <PatientsPanel onSelectPatient={this.onSelectPatient} />
          </ContainerView>,
        );
      }
    },
  () => ({
    providerHome: {
      area: 'waitingRoom',
      title: { term: 'patients' },
      sideMenuItem: staffMenuItem({ order: 20, icon: 'fal-fa-user-friends' }),
    },
  }),
);
