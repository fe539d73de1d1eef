/*
 * Shows a pager with its tabs on each of four sides, and button bars whose buttons either belong
 * to a group or toggle one by one. The pager examples are generated from the names of the sides,
 * so one function describes them all. The bars share their button arrays and differ only in
 * captions, direction and disabling.
 */
import { AdvancedText, ButtonBar, ContainerView, Pager } from '@/app/kit';
import type { GallerySection } from '../gallery';

const TABS = [
  { icon: 'fal-fa-user-friends', caption: 'Waiting', testID: 'waitingTab' },
  { icon: 'fal-fa-calendar-alt', caption: 'Calendar', testID: 'calendarTab' },
  { icon: 'fal-fa-user', caption: 'Account', testID: 'accountTab' },
];
const BOX = {
  height: 280,
  alignSelf: 'stretch',
  flexGrow: 1,
  borderWidth: 1,
  borderColor: '#D1D5DB',
} as const;

/**
 * Both buttons carry the same group, 'view', which ties them together as alternatives.
 */
const SWITCH = [
  { icon: 'fal-fa-list', caption: 'List', group: 'view', tooltip: 'List' },
  { icon: 'fal-fa-calendar-alt', caption: 'Calendar', group: 'view', tooltip: 'Calendar' },
];
/**
 * These have no group, so each toggles by itself; the last is disabled and not toggleable.
 */
const TOGGLES = [
  { icon: 'fal-fa-video', caption: 'Camera', toggleable: true },
  { icon: 'fal-fa-user-headset', caption: 'Microphone', toggleable: true },
  { icon: 'fal-fa-phone', caption: 'Call', disabled: true },
];

/**
 * A side's name is used as placement, test id and part of the caption. The pattern /th$/ matches
 * 'north' and 'south' but not 'west' or 'east', so captions show only above and below the page.
 */
export const pagers: GallerySection = {
  title: 'Pager',
  examples: Object.fromEntries(
    ['north', 'south', 'west', 'east'].map((side) => [
      `Tabs on the ${side}`,
      () => (
        <ContainerView style={BOX} testID={side}>
          <Pager
            tabs={TABS}
            pagerBarPlacement={side}
            showCaptions={/th$/.test(side)}
            renderPage={({ tab }) => <AdvancedText style={{ padding: 16 }}>{tab?.caption}</AdvancedText>}
          />
        </ContainerView>
      ),
    ]),
  ),
};

export const buttonBars: GallerySection = {
  title: 'Button bar',
  examples: {
    'One of a group': () => (
      <>
        <ButtonBar buttons={SWITCH} testID="switch" />
        <ButtonBar buttons={SWITCH} showCaptions />
      </>
    ),
    'On and off': () => (
      <>
        <ButtonBar buttons={TOGGLES} testID="toggles" />
        <ButtonBar buttons={TOGGLES} showCaptions direction="vertical" />
        <ButtonBar buttons={TOGGLES} disabled />
      </>
    ),
  },
};
