/*
 * Renders a pane with two tabs, whose visibility is decided by the store and whose contents are
 * kept in this component's state. While the pane is active, refreshStats reads the room again and
 * again and puts the result into the state, from which renderStats draws one block per track. The
 * preflight runs on demand instead: a button starts it, onPreflightCompleted stores its report,
 * and the status chooses between nothing, placeholders and results. Both tabs get their texts from
 * the describing functions and draw them with renderLines.
 */
import type { ReactNode } from 'react';
import { Button } from '@/app/kit';
import { componentFactory, type ResolveContext, ScrollView, Text, type Values, View } from '@/framework';
import type { RoomConnection, StatsReport } from '@/platform';
import { PREFLIGHT_STATES, type PreflightReport, runTwilioPreflight } from '../session/preflight-checks';
import { describePreflight, describeTrack, type Line, RUNNING_PREFLIGHT } from './insight-lines';
import { VideoInsightsOverlayStyles } from './video-insights-overlay-styles';

interface VideoInsightsOverlayProps {
  /**
   * May be undefined, in which case the refresh keeps its rhythm but reads nothing. getStats is
   * all that is needed of the connection.
   */
  room: Pick<RoomConnection, 'getStats'> | undefined;
}

interface VideoInsightsOverlayState {
  videoInsightsPaneActive: boolean;
  tabID: number;
  stats: StatsReport | undefined;
  preflightStatus: keyof typeof PREFLIGHT_STATES;
  preflightResponse: PreflightReport;
}

const REFRESH_MS = 3000;
/**
 * Stands in until a preflight has reported. details has to be an object, because describePreflight
 * takes it apart without a check.
 */
const NO_REPORT: PreflightReport = { failureCount: 0, duration: 0, details: {} };

const TABS = [
  { caption: 'Video Stats', testID: 'tab_stats' },
  { caption: 'Preflight', testID: 'tab_preflight' },
];

/**
 * Pairs each title with the key of its list in a StatsReport. The constant type lets the keys
 * index the report, and they serve as React keys too.
 */
const SECTIONS = [
  ['Local Video Tracks', 'localVideoTrackStats'],
  ['Local Audio Tracks', 'localAudioTrackStats'],
  ['Remote Video Tracks', 'remoteVideoTrackStats'],
  ['Remote Audio Tracks', 'remoteAudioTrackStats'],
] as const;

/** A browser's diagnostics of the call, for support staff: the statistics of every track, and the preflight. */
export const VideoInsightsOverlay = componentFactory(
  'VideoInsightsOverlay',
  ({ Parent }) =>
    class VideoInsightsOverlay extends Parent<VideoInsightsOverlayProps, VideoInsightsOverlayState> {
      static override styleSheet = VideoInsightsOverlayStyles;

      /**
       * Whether the pane shows comes from the store's ui state, while the tab and the preflight
       * belong to this component.
       */
      override resolveState(context: ResolveContext<VideoInsightsOverlayProps>): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({
            tabID: 0,
            preflightStatus: PREFLIGHT_STATES.NOT_STARTED,
            preflightResponse: NO_REPORT,
          }),
          videoInsightsPaneActive: context.state.ui.videoInsightsPaneActive,
        });
      }

      /**
       * Reads a new room at once instead of waiting for the next turn of the timer.
       */
      onPropUpdated_room() {
        this.refreshStats();
      }

      onStateUpdated_videoInsightsPaneActive() {
        this.refreshStats();
      }

      /** Goes on for as long as the pane shows. A read that fails leaves the last figures. */
      refreshStats(): void {
        // Returning before the next turn is scheduled is what ends the loop once the pane closes.
        // A change of videoInsightsPaneActive starts it again.
        if (!this.getState('videoInsightsPaneActive')) return;
        // Scheduled before the read, so that neither a missing room nor a failed read breaks the
        // chain. The interval therefore runs from start to start, not from the end of a read.
        this.delay(this.refreshStats, REFRESH_MS, 'refreshStats');
        // getStats yields a list, of which only the first report is kept. If the list is empty,
        // stats becomes undefined and the sections show their titles alone.
        this.props.room?.getStats().then(
          ([stats]) => this.setState({ stats }),
          (error) => console.error('The statistics of the call could not be read:', error),
        );
      }

      /**
       * The status changes before the checks start, which disables the button and so keeps a
       * second run from being started with it.
       */
      runPreflight() {
        this.setState({ preflightStatus: PREFLIGHT_STATES.IN_PROGRESS });
        return runTwilioPreflight(this.onPreflightCompleted);
      }

      /**
       * Called without a report, it keeps the one already held, and still marks the run as
       * complete so that the button works again.
       */
      onPreflightCompleted(preflightResponse = this.state.preflightResponse): void {
        this.setState({ preflightResponse, preflightStatus: PREFLIGHT_STATES.COMPLETE });
      }

      renderLines(lines: Line[]): ReactNode {
        return lines.map(({ text, testID }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no identity but their place
          <Text key={index} testID={testID} numberOfLines={1} style={this.style('line')}>
            {text}
          </Text>
        ));
      }

      /**
       * Before the first report the optional access yields nothing, so the four titles stand
       * without blocks.
       */
      renderStats(): ReactNode {
        return (
          <ScrollView testID="twilioStatsView">
            <Text style={this.style('title')}>Video Insights</Text>
            {SECTIONS.map(([title, list]) => (
              <View key={list}>
                <Text style={this.style('sectionTitle')}>{title}</Text>
                {this.state.stats?.[list].map((track, layer) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: the layers of one picture share its ids
                  <View key={layer} testID={`insight-${track.trackId}`} style={this.style('block')}>
                    {this.renderLines(describeTrack(track))}
                  </View>
                ))}
              </View>
            ))}
          </ScrollView>
        );
      }

      renderPreflight(): ReactNode {
        const { preflightStatus, preflightResponse } = this.state;
        // While running, the placeholders hide an earlier report, which stays in the state until a
        // new one replaces it.
        const isRunning = preflightStatus === PREFLIGHT_STATES.IN_PROGRESS;
        return (
          <ScrollView testID="preflightView">
            <Text style={this.style('title')}>Preflight</Text>
            <Button
              testID="runPreflightButton"
              caption="Run Preflight Checks"
              disabled={isRunning}
              onPress={this.runPreflight}
            />
            {preflightStatus !== PREFLIGHT_STATES.NOT_STARTED && (
              <View style={this.style('block')}>
                {this.renderLines(isRunning ? RUNNING_PREFLIGHT : describePreflight(preflightResponse))}
              </View>
            )}
          </ScrollView>
        );
      }

      override render(): ReactNode {
        const { videoInsightsPaneActive, tabID } = this.state;
        // Hides the pane without losing the chosen tab or the last preflight, since both remain in
        // the state.
        if (!videoInsightsPaneActive) return null;
        return (
          <View testID="videoInsightsOverlay" style={this.style('container')}>
            <View style={this.style('tabs')}>
              {TABS.map((tab, index) => (
                <Button
                  {...tab}
                  key={tab.testID}
                  style={this.style('tab')}
                  internalContainerStyle={this.style('tabBody', index === tabID && 'selectedTabBody')}
                  captionStyle={this.style('tabCaption', index === tabID && 'selectedTabCaption')}
                  onPress={() => this.setState({ tabID: index })}
                />
              ))}
            </View>
            {tabID === 0 ? this.renderStats() : this.renderPreflight()}
          </View>
        );
      }
    },
);
