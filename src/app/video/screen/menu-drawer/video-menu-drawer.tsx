/*
 * Draws the call's menu as a scrolling list of links, each of which runs one handler from the
 * props. The entry table ties everything together: its keys are both the names that `render` asks
 * for and the names of the required handler props. `render` picks the entries and their order, so
 * a new row in the table appears only once it is also drawn there. The lower section is for
 * providers, and the settings entry depends on its own flag.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, Icon, IconButton } from '@/app/kit';
import { componentFactory, type Handler, ScrollView, View } from '@/framework';
import type { TermKey } from '@/language';
import { videoMenuDrawerStyles } from './video-menu-drawer-styles';

interface Entry {
  term: TermKey;
  icon: string;
  iconTestID: string;
  /**
   * Also the event id when present; otherwise the event id is the term, so `onReassignVisit` is
   * tracked as `reassign_patient` and its button gets no test id.
   */
  testID?: string;
}

/**
 * `satisfies` checks each entry yet keeps the literal keys, from which the entry names and the
 * handler props are derived.
 */
const ENTRIES = {
  onOpenVideoSettings: {
    term: 'settings',
    icon: 'fal-fa-cog',
    iconTestID: 'settingsIcon',
    testID: 'mobileSettingsButton',
  },
  onReportAProblem: {
    term: 'report_a_problem',
    icon: 'fal-fa-comment-alt-exclamation',
    iconTestID: 'reportAProblemIcon',
    testID: 'mobileReportAProblemButton',
  },
  onContactSupport: {
    term: 'contact_support',
    icon: 'fal-fa-user-headset',
    iconTestID: 'contactSupportIcon',
    testID: 'mobileContactSupportButton',
  },
  onReassignVisit: { term: 'reassign_patient', icon: 'fal-fa-reply', iconTestID: 'reassignPatientIcon' },
  onRefreshPatient: { term: 'refresh_patient', icon: 'fal-fa-sync', iconTestID: 'refreshPatientIcon' },
  onStartSIPCall: { term: 'call_patient_phone_audio', icon: 'fal-fa-phone', iconTestID: 'callPatientIcon' },
} satisfies Record<string, Entry>;

type EntryName = keyof typeof ENTRIES;

/**
 * Each handler is required, even those whose entries stay hidden: a patient's screen must still
 * pass `onStartSIPCall`.
 */
interface VideoMenuDrawerProps extends Record<EntryName, Handler> {
  onCloseVideoMenuDrawer: Handler;
  showSettingsButton: boolean;
  isProvider: boolean;
}

/** The call's menu on a phone. */
export const VideoMenuDrawer = componentFactory(
  'VideoMenuDrawer',
  ({ Parent }) =>
    class VideoMenuDrawer extends Parent<VideoMenuDrawerProps> {
      static override styleSheet = videoMenuDrawerStyles;

      renderEntry(name: EntryName): ReactNode {
        // The `Entry` annotation lets `testID` be read from entries that don't define it; it is
        // then undefined.
        const { term, icon, iconTestID, testID }: Entry = ENTRIES[name];
        return (
          <Button
            type="link"
            testID={testID}
            eventID={testID ?? term}
            internalContainerStyle={this.style('entry')}
            onPress={() => this.props[name]()}
          >
            <Icon icon={icon} testID={iconTestID} style={this.style('icon')} />
            <AdvancedText style={this.style('caption')}>{this.langTerm(term)}</AdvancedText>
          </Button>
        );
      }

      override render(): ReactNode {
        const {
          showSettingsButton,
          isProvider,
          onCloseVideoMenuDrawer,
          testID = 'videoMenuDrawer',
        } = this.props;
        return (
          <ScrollView style={this.style('container')} testID={testID}>
            <IconButton
              icon="fal-fa-times"
              testID="closeIcon"
              tooltip={this.langTerm('close')}
              size={20}
              containerStyle={this.style('closeButton')}
              onPress={() => onCloseVideoMenuDrawer()}
            />
            <View style={this.style('upperSection')} testID="upperDrawerSection">
              {showSettingsButton && this.renderEntry('onOpenVideoSettings')}
              {this.renderEntry('onReportAProblem')}
              {this.renderEntry('onContactSupport')}
            </View>
            {isProvider && (
              <View style={this.style('lowerSection')} testID="lowerDrawerSection">
                {this.renderEntry('onReassignVisit')}
                {this.renderEntry('onRefreshPatient')}
                {this.renderEntry('onStartSIPCall')}
              </View>
            )}
          </ScrollView>
        );
      }
    },
);
