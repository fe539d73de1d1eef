import { ButtonBarDemo, PagerBarDemo, PagerDemo } from './bars';
import { ButtonDemo } from './buttons';
import {
  AvailabilityCalendarDemo,
  EventCalendarDemo,
  MonthlyCalendarDemo,
  SchedulerDemo,
  ScrollableDateSelectorDemo,
} from './calendars';
import type { DemoEntry } from './entry';
import { InsuranceFormDemo, InsurancePanelDemo, PersonalInfoFormDemo } from './forms';
import { ModalDemo } from './modals';
import { AvailabilitySwitchDemo, RowsDemo, UserAvatarDemo, UserCardDemo } from './people';
import {
  AlertRowDemo,
  CollapsableViewDemo,
  FieldFormattersDemo,
  HelpFragmentDemo,
  HTMLEditorDemo,
  VerbiageDemo,
} from './texts';
import { AudioMeterDemo, CalculatorFragmentDemo, ProgressBarDemo, TextChatDemo, VisitRowDemo } from './visit';
import {
  ManagedWaitingRoomPagerDemo,
  ManagedWaitingRoomPanelDemo,
  SegmentedWaitingRoomPanelDemo,
  ViewFilterDemo,
} from './waiting-room';

/** What the gallery offers under "Component to Demo". */
export const ComponentDemoRegistry: Readonly<Record<string, DemoEntry>> = {
  PagerBar: PagerBarDemo,
  Pager: PagerDemo,
  MonthlyCalendar: MonthlyCalendarDemo,
  EventCalendar: EventCalendarDemo,
  AvailabilityCalendar: AvailabilityCalendarDemo,
  Button: ButtonDemo,
  ScrollableDateSelector: ScrollableDateSelectorDemo,
  UserCard: UserCardDemo,
  UserAvatar: UserAvatarDemo,
  Rows: RowsDemo,
  Modal: ModalDemo,
  HelpFragment: HelpFragmentDemo,
  AvailabilitySwitch: AvailabilitySwitchDemo,
  CalculatorFragment: CalculatorFragmentDemo,
  TextChat: TextChatDemo,
  ButtonBar: ButtonBarDemo,
  HTMLEditor: HTMLEditorDemo,
  FieldFormatters: FieldFormattersDemo,
  VerbiageDemo,
  InsuranceForm: InsuranceFormDemo,
  InsurancePanel: InsurancePanelDemo,
  PersonalInfoForm: PersonalInfoFormDemo,
  Scheduler: SchedulerDemo,
  AudioMeter: AudioMeterDemo,
  VisitRow: VisitRowDemo,
  ViewFilter: ViewFilterDemo,
  CollapsableView: CollapsableViewDemo,
  SegmentedWaitingRoomPanel: SegmentedWaitingRoomPanelDemo,
  ManagedWaitingRoomPanel: ManagedWaitingRoomPanelDemo,
  ManagedWaitingRoomPager: ManagedWaitingRoomPagerDemo,
  ProgressBar: ProgressBarDemo,
  AlertRow: AlertRowDemo,
};
