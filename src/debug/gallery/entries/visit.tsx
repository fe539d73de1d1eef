/*
 * Draws components used around a visit, from sample data. `DemoVisitRow` replaces what a visit row
 * would look up, so that `VisitRowDemo` can show its variants by props alone. The other demos put
 * a box or a stack around a single kind of component.
 */
import { CalculatorFragment } from '@/app/billing';
import { TextChat } from '@/app/chat';
import { ContainerView, ProgressBar } from '@/app/kit';
import { AudioMeter } from '@/app/video';
import { VisitRow, type VisitRowProps } from '@/app/visits';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { TEST_PATIENT, TEST_PROVIDER, TEST_VISIT } from '../../samples';
import { type DemoEntry, ignore, Screen, Stack } from './entry';

/** A visit row with the sample people in place of those in the store. */
const DemoVisitRow = componentFactory(
  'DemoVisitRow',
  ({ Parent }) =>
    class DemoVisitRow extends Parent<{ hasChatMessages?: boolean }> {
      /**
       * The parent resolves its state first; the sample people and an enabled chat are then added
       * to its result through `own`.
       */
      override resolveState(context: ResolveContext<VisitRowProps>): Values {
        return this.own(super.resolveState(context), {
          chatEnabled: true,
          patient: TEST_PATIENT,
          provider: TEST_PROVIDER,
        });
      }

      /**
       * Answers from the prop, so a row without it has no messages.
       */
      override hasChatMessages(): boolean {
        return Boolean(this.props.hasChatMessages);
      }
    },
  { parent: VisitRow },
);

export const VisitRowDemo: DemoEntry = function () {
  const props = { isPatient: false, onDecline: ignore, onStart: ignore, onDownload: ignore };
  // A copy, so the shared `TEST_VISIT` keeps its own state.
  const paid = { ...TEST_VISIT, state: 'paid' };
  return (
    <Stack page={this}>
      <DemoVisitRow {...props} visit={TEST_VISIT} />
      <DemoVisitRow {...props} visit={paid} />
      <DemoVisitRow {...props} visit={paid} hasChatMessages />
      <DemoVisitRow {...props} visit={{ ...paid, completed_at: new Date().toISOString() }} hasChatMessages />
    </Stack>
  );
};

export const CalculatorFragmentDemo: DemoEntry = function () {
  // On a mobile platform the width is left open; elsewhere it is the side bar's width less 80, so
  // 400 gives 320.
  const width = this.isMobilePlatform ? undefined : this.styleProp<number>('DEFAULT_SIDE_BAR_WIDTH') - 80;
  return (
    <ContainerView style={{ width }}>
      <CalculatorFragment />
    </ContainerView>
  );
};

export const TextChatDemo: DemoEntry = function () {
  return (
    <Screen page={this}>
      <ContainerView style={this.style('expand', { backgroundColor: 'black' })}>
        <TextChat />
      </ContainerView>
    </Screen>
  );
};

/** The meter stands along the edge of a tile. */
export const AudioMeterDemo: DemoEntry = () => (
  <ContainerView style={{ width: 240, height: 180, backgroundColor: 'black' }}>
    <AudioMeter audioLevel={20} />
  </ContainerView>
);

export const ProgressBarDemo: DemoEntry = function () {
  return (
    <Stack page={this}>
      {[0, 20, 70, 100].map((progress) => (
        <ProgressBar key={progress} progress={progress} />
      ))}
    </Stack>
  );
};
