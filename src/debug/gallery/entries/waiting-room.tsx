/*
 * Shows the waiting room's panels, pager and filter. The filter has two forms with the same props:
 * a mobile view gets a modal, pushed when the entry is chosen, and other views get it drawn in the
 * page.
 */
import { MyAccountPanel } from '@/app/account';
import { ContainerView } from '@/app/kit';
import { AdvocateCheckInPatientPanel } from '@/app/patients';
import {
  ManagedWaitingRoomPager,
  ManagedWaitingRoomPanel,
  SegmentedWaitingRoomPanel,
  ViewFilter,
  ViewFilterModal,
} from '@/app/waiting-room';
import { type DemoEntry, Screen } from './entry';

const FILTER = {
  area: 'waiting_room',
  onChange: (change: object) => console.log('FILTERS CHANGED: ', change),
};

/**
 * Draws nothing in a mobile view, because `init` below opens the modal there.
 */
export const ViewFilterDemo: DemoEntry = function () {
  if (this.isMobileView) return null;
  return (
    <ContainerView style={{ width: 307 }}>
      <ViewFilter {...FILTER} />
    </ContainerView>
  );
};

// Runs before the entry is drawn, so the push is delayed by 10 ms rather than made at once.
ViewFilterDemo.init = function () {
  if (this.isMobileView) this.delay(() => this.pushModal(<ViewFilterModal {...FILTER} />), 10);
};

export const SegmentedWaitingRoomPanelDemo: DemoEntry = function () {
  return (
    <Screen page={this}>
      <SegmentedWaitingRoomPanel currentSegmentID={0} />
    </Screen>
  );
};

export const ManagedWaitingRoomPanelDemo: DemoEntry = function () {
  return (
    <Screen page={this}>
      <ManagedWaitingRoomPanel />
    </Screen>
  );
};

const TABS = [
  { id: 'check-in', caption: 'Check In', panel: AdvocateCheckInPatientPanel },
  { id: 'my-account', caption: 'My Account', panel: MyAccountPanel, testID: 'myAccountTab' },
];

/**
 * An index outside `TABS` gives `undefined`, and nothing is drawn.
 */
function renderPanel({ activeTab }: { activeTab: number }) {
  const Panel = TABS[activeTab]?.panel;
  return Panel && <Panel />;
}

export const ManagedWaitingRoomPagerDemo: DemoEntry = function () {
  return (
    <Screen page={this}>
      <ManagedWaitingRoomPager tabs={TABS} renderPage={renderPanel} />
    </Screen>
  );
};
