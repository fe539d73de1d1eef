/*
 * Shows the pager bar, the full pager and the button bar with sample data and controls to change
 * how they look. Each demo takes its settings as an argument, falls back to defaults for those not
 * yet set, and hands renderControls pairs of a caption and the values to change. The keys in those
 * pairs must match the names the demo reads. The demos are function expressions because they use
 * this for styles and controls, which an arrow function wouldn't receive.
 */
import { AdvancedText, ButtonBar, ContainerView, Pager, PagerBar } from '@/app/kit';
import { UserCard } from '@/app/people';
import { TEST_BUTTON_BAR_BUTTONS, TEST_PAGER_TABS, TEST_PROVIDER } from '../../samples';
import { type Control, type DemoEntry, paddingOf, renderControls, Screen } from './entry';

/**
 * The order is the one in which the direction control steps round.
 */
const PLACEMENTS = ['north', 'east', 'south', 'west'];
const TRANSPARENT = { backgroundColor: 'transparent' };

/**
 * Captions name what a press will do, not what is on now. With icons showing, the first pair is
 * "Hide Icons" with showIcons false.
 */
const toggles = (showIcons: boolean, showCaptions: boolean): Control[] => [
  [showIcons ? 'Hide Icons' : 'Show Icons', { showIcons: !showIcons }],
  [showCaptions ? 'Hide Captions' : 'Show Captions', { showCaptions: !showCaptions }],
];

export const PagerBarDemo: DemoEntry = function ({ showIcons = true, showCaptions = true }) {
  // Shared by both bars, so the horizontal and the vertical one always show the same settings side
  // by side.
  const props = { tabs: TEST_PAGER_TABS, showIcons, showCaptions };
  return (
    <>
      {renderControls(this, toggles(showIcons, showCaptions))}
      <ContainerView style={this.style('wrappingRow', { alignItems: 'flex-start' })}>
        <ContainerView style={{ flexGrow: 1, flexShrink: 1, flexBasis: 360 }}>
          <PagerBar {...props} />
        </ContainerView>
        <PagerBar
          {...props}
          direction="vertical"
          style={this.style('gradientBackground', { width: 120 })}
          tabStyle={TRANSPARENT}
          activeTabStyle={TRANSPARENT}
        />
      </ContainerView>
    </>
  );
};

export const PagerDemo: DemoEntry = function (state) {
  const { showIcons = true, showCaptions = true, pagerBarPlacement = 'north' } = state;
  // After west, index 3, there is no entry 4 and the round starts again at north. A placement that
  // isn't in the list has index -1, and also leads to north.
  const next = PLACEMENTS[PLACEMENTS.indexOf(pagerBarPlacement) + 1] ?? 'north';
  return (
    <>
      {renderControls(this, [
        [`Change Direction to "${next}"`, { pagerBarPlacement: next }],
        ...toggles(showIcons, showCaptions),
      ])}
      <Screen page={this}>
        <Pager
          tabs={TEST_PAGER_TABS}
          {...{ showIcons, showCaptions, pagerBarPlacement }}
          pageHeaderStyle={{ padding: paddingOf(this) }}
          renderPageHeader={() => <UserCard user={TEST_PROVIDER} />}
          renderPage={({ activeTab }) => {
            // An index without a tab gives an empty object, so the page is drawn without colour or
            // caption instead of failing.
            const { color, caption } = TEST_PAGER_TABS[activeTab] ?? {};
            return (
              <ContainerView style={this.style('expand', 'center', { backgroundColor: color })}>
                <AdvancedText>{caption}</AdvancedText>
              </ContainerView>
            );
          }}
        />
      </Screen>
    </>
  );
};

/**
 * Captions start hidden here, unlike in the two pager demos, so the first control to press for
 * them reads "Show Captions".
 */
export const ButtonBarDemo: DemoEntry = function ({ showIcons = true, showCaptions = false }) {
  const props = { buttons: TEST_BUTTON_BAR_BUTTONS, showIcons, showCaptions };
  return (
    <>
      {renderControls(this, toggles(showIcons, showCaptions))}
      <ContainerView style={this.style('wrappingRow', { alignItems: 'flex-start' })}>
        <ButtonBar {...props} />
        <ButtonBar
          {...props}
          direction="vertical"
          style={this.style('gradientBackground')}
          activeButtonStyle={TRANSPARENT}
        />
      </ContainerView>
    </>
  );
};
