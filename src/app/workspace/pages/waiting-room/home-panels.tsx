/*
 * Maps every home tab except the waiting room to a function that draws its panel from a few facts
 * handed in by the page. The key type leaves out 'waiting-room', which the page draws itself, and
 * demands an entry for each other tab, so a tab added without a panel does not compile.
 */
import type { ReactNode } from 'react';
import { MyAccountPanel } from '@/app/account';
import { AdvocateAddPatientPanel, AdvocateCheckInPatientPanel, PatientsPanel } from '@/app/patients';
import { ScheduleVisitPanel } from '@/app/scheduling';
import { VisitRow, VisitsPanel } from '@/app/visits';
import type { StyleInput } from '@/framework';
import { isAdminRoleUser, isProviderUser, isVisitManagerUser, type User } from '@/store';
import type { HomeTabID } from './home-tabs';

interface PanelFacts {
  /**
   * May be undefined; the role checks for the visit history are then asked about nobody.
   */
  user?: User;
  areaSubMode?: string | number | null;
  advocateStyle: StyleInput;
}

/** The panels that are drawn only while their tab is active. */
export const HOME_PANELS: Record<Exclude<HomeTabID, 'waiting-room'>, (facts: PanelFacts) => ReactNode> = {
  patients: () => <PatientsPanel />,
  'new-patient': ({ advocateStyle }) => <AdvocateAddPatientPanel containerStyle={advocateStyle} />,
  'check-in': ({ advocateStyle }) => <AdvocateCheckInPatientPanel containerStyle={advocateStyle} />,
  appointments: () => <ScheduleVisitPanel />,
  'my-account': ({ areaSubMode }) => <MyAccountPanel areaSubMode={areaSubMode} />,
  'visit-history': ({ user }) => (
    <VisitsPanel
      autofocusSearch
      filterToURLParams
      hideProviderFilter={!isVisitManagerUser(user)}
      hideActionsRequiredFilter={!isProviderUser(user)}
      forceFilterBar={isAdminRoleUser(user)}
      rowComponent={VisitRow}
    />
  ),
};
