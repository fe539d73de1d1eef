/*
 * Lets the person pick microphone, speakers and camera from the devices the browser lists.
 * Mounting loads the lists and the earlier choices into the component's own state, and the select
 * boxes change just that state. Update then writes the three choices to the store, saves the
 * speakers separately, and closes. Until loading ends, the boxes and Update are disabled.
 */
import type { ReactNode } from 'react';
import { Button, GenericModal, SelectBoxField } from '@/app/kit';
import { componentFactory, type ResolveContext, Text, type Values, View } from '@/framework';
import {
  type DeviceChoice,
  type DeviceLists,
  enumerateDevices,
  hasAccessToMedia,
  isAudioOutputSelectAvailable,
  keepIfListed,
  loadAudioOutputId,
  saveAudioOutputId,
} from '../session/media-devices';
import { mediaModalStyles } from './media-modal-styles';

/**
 * The lists are partial because they are missing until the devices have been read.
 */
interface VideoSettingsState extends DeviceChoice, Partial<DeviceLists> {
  loading: boolean;
}

/**
 * Ties each choice to its list in the state and to its labels. The keys and the list names must
 * match the state's fields, since renderSelect looks both up by them.
 */
const SELECTS = {
  audioDeviceId: {
    list: 'audioSources',
    field: 'micSelect',
    caption: 'microphone',
    testID: 'micSourcesSelect',
  },
  audioSinkId: {
    list: 'audioOutputs',
    field: 'speakerSelect',
    caption: 'speakers',
    testID: 'speakersSourcesSelect',
  },
  videoDeviceId: {
    list: 'videoSources',
    field: 'cameraSelect',
    caption: 'camera',
    testID: 'cameraSourcesSelect',
  },
} as const;

/** In a browser: the choice of microphone, speakers and camera. Closing it without Update changes nothing. */
export const VideoSettingsModal = componentFactory(
  'VideoSettingsModal',
  ({ Parent }) =>
    class VideoSettingsModal extends Parent<object, VideoSettingsState> {
      static override styleSheet = mediaModalStyles;
      static override defaultProps = { autoClose: false, closeButton: true, title: '' };

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ loading: true }));
      }

      override componentMounting() {
        super.componentMounting();
        // After a failure loading stays true, so Update remains disabled and can't overwrite the
        // stored choices with empty ones.
        this.getMediaDevices().catch((error) => this.showModalError(this.getErrorMessage(error)));
      }

      async getMediaDevices(): Promise<void> {
        // A browser names its devices only once they are allowed, which before the first call they are not.
        const access = await hasAccessToMedia();
        // Shown when neither device is allowed; one of the two is enough to go on without a
        // message. The lists are read in either case.
        if (!access.audio && !access.video) this.showModalError(this.langTerm('video_error_denied'));
        const [lists, speakers] = await Promise.all([enumerateDevices(), loadAudioOutputId()]);
        // For the speakers, the choice of this session goes before the saved one, which fills in
        // when the session has none.
        const chosen = this.getStore()?.getState().data.session.visit.video;
        this.setState({
          ...lists,
          audioDeviceId: keepIfListed(chosen?.audioDeviceId, lists.audioSources),
          videoDeviceId: keepIfListed(chosen?.videoDeviceId, lists.videoSources),
          audioSinkId: keepIfListed(chosen?.audioSinkId ?? speakers, lists.audioOutputs),
          loading: false,
        });
      }

      updateAndClose() {
        const { audioDeviceId, videoDeviceId, audioSinkId } = this.state;
        // The three choices go out in one multiDispatch, not as separate updates.
        this.getStore(({ multiDispatch, actions }) =>
          multiDispatch([
            actions.setSessionVisitVideoAudioDeviceId(audioDeviceId),
            actions.setSessionVisitVideoVideoDeviceId(videoDeviceId),
            actions.setSessionVisitVideoAudioSinkId(audioSinkId),
          ]),
        );
        // The speakers are also saved outside the store; getMediaDevices reads them back through
        // loadAudioOutputId.
        saveAudioOutputId(audioSinkId);
        this.getApp()?.mediaStatsManagerLogCtrlEvent({ event: 'audioVideoDeviceChanged' });
        return this.close();
      }

      renderSelect(choice: keyof DeviceChoice): ReactNode {
        const { list, field, caption, testID } = SELECTS[choice];
        // For "audioDeviceId" this reads audioSources as the options and audioDeviceId as the
        // value. A box is locked when there is nothing to change: one device, already chosen. With
        // one device and no choice it stays open, so that the person can pick it.
        const { loading, [list]: devices = [], [choice]: chosen } = this.state;
        return (
          <SelectBoxField
            field={field}
            testID={testID}
            caption={this.langTerm(caption)}
            options={devices}
            displayField="label"
            valueField="deviceId"
            value={chosen}
            validate="required"
            canClear={false}
            disabled={loading || (devices.length < 2 && Boolean(chosen))}
            onChange={(id) => this.setState({ [choice]: id })}
          />
        );
      }

      override getDialogName() {
        return this.langTerm('settings');
      }

      override render(): ReactNode {
        // Where the browser can't switch speakers, their box is left out, and so are the two
        // section headings, which would each stand above a single box.
        const hasSpeakers = isAudioOutputSelectAvailable();
        const section = (term: 'audio' | 'video') =>
          hasSpeakers && <Text style={this.style('sectionHeading')}>{this.langTerm(term)}</Text>;
        return super.render(
          <View style={this.style('settingsColumn')}>
            <Text role="heading" style={this.style('heading')}>
              {this.langTerm('settings')}
            </Text>
            {section('audio')}
            {this.renderSelect('audioDeviceId')}
            {hasSpeakers && this.renderSelect('audioSinkId')}
            {section('video')}
            {this.renderSelect('videoDeviceId')}
            <Button
              testID="updateCameraAndMic"
              caption={this.langTerm('update')}
              style={this.style('update')}
              disabled={this.state.loading}
              onPress={this.updateAndClose}
            />
          </View>,
        );
      }
    },
  { parent: GenericModal },
);
