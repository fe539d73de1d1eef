/*
 * Lays out the button in each type and theme, one row per pair, with the same variants across each
 * row. Above the rows stand an icon button and a button that draws its own content through a
 * function. The rows come from crossing TYPES with THEMES, so a new entry in either list adds its
 * rows by itself: two types and five themes make ten rows of six buttons.
 */
import { Button, type ButtonProps, ContainerView, IconButton } from '@/app/kit';
import { sleep } from '@/utils';
import { type DemoEntry, Stack } from './entry';

const TYPES = ['button', 'link'] as const;
const THEMES = ['default', 'white', 'dark', 'cancel', 'error'] as const;

const WAITING = { waiting: true, caption: 'Some really long caption' };
/**
 * These props are spread after those of the row and win over them, which is how the waiting
 * variants replace a caption such as "dark link" with the long one.
 */
const VARIANTS = Object.entries<Omit<ButtonProps, 'ref'> & { focussed?: boolean }>({
  actionable: { actionable: true },
  left: { leftIcon: 'fal-fa-comment' },
  right: { rightIcon: 'fal-fa-camera' },
  both: { leftIcon: 'fal-fa-comment', rightIcon: 'fal-fa-camera' },
  waiting: WAITING,
  focussed: { ...WAITING, focussed: true },
});

/**
 * Hands the promise back to the button that was pressed instead of dropping it.
 */
const takeTime = () => sleep(1500);

export const ButtonDemo: DemoEntry = function () {
  // The caption also serves as the row's key and picks out "white link" below, so its wording
  // can't change on its own.
  const rows = TYPES.flatMap((type) => THEMES.map((theme) => ({ type, theme, caption: `${theme} ${type}` })));
  return (
    <ContainerView style={!this.isMobilePlatform && { alignItems: 'center' }}>
      <Stack page={this}>
        <ContainerView style={this.style('whiteBackground', 'center')}>
          <IconButton
            caption="Test Icon Button"
            icon="fal-fa-plus"
            radius={100}
            border={1}
            activeOpacity={1}
            onPress={takeTime}
          />
        </ContainerView>
        <Button caption="Custom Render">
          {(args, button) => (button as Button).renderDefaultContent({ ...args, caption: '[injected]' })}
        </Button>
        {rows.map((row) => (
          <ContainerView
            key={row.caption}
            // On a phone this link is white.
            style={row.caption === 'white link' && this.isMobileView && this.style('darkBackground')}
          >
            <Stack page={this} across={!this.isMobileView}>
              {VARIANTS.map(([name, variant]) => (
                <Button key={name} {...row} {...variant} onPress={takeTime} />
              ))}
            </Stack>
          </ContainerView>
        ))}
      </Stack>
    </ContainerView>
  );
};
