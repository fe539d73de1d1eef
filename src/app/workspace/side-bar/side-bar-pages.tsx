/*
 * Maps the id of a side bar tab to the panel that is drawn for it. The side bar calls the entry of
 * its active tab with facts from its own state, and the entry passes on just those its panel
 * needs. The Record type makes the compiler demand a page for each tab id. Entries are called as
 * plain functions, not mounted as components, so hooks belong in the panels.
 */
import type { ReactNode } from 'react';
import { AttachmentsPanel } from '@/app/attachments';
import { BillingPanel } from '@/app/billing';
import { ChartPanel } from '@/app/chart';
import { ChatPanel } from '@/app/chat';
import { PatientProfilePanel } from '@/app/patients';
import { PrescriptionPanel } from '@/app/prescriptions';
import { InVisitSchedulerSidebarPanel, ScheduleVisitSidebarPanel } from '@/app/scheduling';
import { VisitAttendeesPanel } from '@/app/video';
import type { User } from '@/store';
import { VisitAttendeesHistoryPanel } from '../panels/visit-attendees-history-panel';
import { VisitDetailsPanel } from '../panels/visit-details-panel';
import type { SideBarTabID } from './side-bar-tabs';

interface PageFacts {
  /** The tab's caption. */
  title: string;
  patient?: User;
  isCollapsed: boolean;
  /** The tab of the attendees then shows who took part. */
  isVisitOver: boolean;
  collapseSideBar(): void;
}

/** The page of each tab of the side bar. */
export const SIDE_BAR_PAGES: Record<SideBarTabID, (facts: PageFacts) => ReactNode> = {
  summary: ({ title }) => <VisitDetailsPanel title={title} />,
  // Without a patient the page stays empty, since the panel is given no other source for one.
  profile: ({ patient }) => patient && <PatientProfilePanel patient={patient} />,
  attachments: ({ title }) => <AttachmentsPanel title={title} />,
  // A collapsed side bar keeps this page mounted and only tells the panel to hide.
  chat: ({ title, isCollapsed }) => <ChatPanel title={title} hidePanel={isCollapsed} />,
  chart: ({ title }) => <ChartPanel title={title} showTitle={false} />,
  eprescribe: ({ title }) => <PrescriptionPanel title={title} />,
  payments: ({ title }) => <BillingPanel title={title} />,
  scheduler: ({ title }) => <ScheduleVisitSidebarPanel title={title} />,
  inVisitScheduler: ({ title, collapseSideBar }) => (
    <InVisitSchedulerSidebarPanel title={title} collapseSideBar={collapseSideBar} />
  ),
  // The choice is made on each draw, so the panel changes as soon as the visit is over, with the
  // tab still open.
  attendees: ({ title, isVisitOver }) =>
    isVisitOver ? <VisitAttendeesHistoryPanel title={title} /> : <VisitAttendeesPanel title={title} />,
};
