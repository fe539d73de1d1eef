import type { ReactNode, Ref } from 'react';
import { IconButton } from '@/app/kit';
import { componentFactory, type Handler, type StyleInput, View } from '@/framework';
import { CONTROL_BUTTONS, CONTROL_NAMES, type ControlButton, type ControlName } from './control-buttons';
import { videoControlButtonBarStyles } from './video-control-button-bar-styles';

/** A button shows exactly when it has a handler. */
export type ControlHandlers = Partial<Record<ControlName, Handler | null>>;

interface VideoControlButtonBarProps extends ControlHandlers {
  style?: StyleInput;
  /** Gets the microphone's button while it is muted. */
  muteButtonRef?: Ref<IconButton>;
}

/** The row of controls over the picture: round buttons on a phone, one strip on a desktop. */
export const VideoControlButtonBar = componentFactory(
  'VideoControlButtonBar',
  ({ Parent }) =>
    class VideoControlButtonBar extends Parent<VideoControlButtonBarProps> {
      static override styleSheet = videoControlButtonBarStyles;

      getControlButtons(): ControlName[] {
        return CONTROL_NAMES.filter((name) => typeof this.props[name] === 'function');
      }

      /** Keyed by its place, so that the focus stays when "mute" gives way to "unmute". */
      renderControlButton(name: ControlName, place: number): ReactNode {
        const { eventID, testID = eventID, icon, tooltip, toggled }: ControlButton = CONTROL_BUTTONS[name];
        return (
          <IconButton
            key={place}
            ref={name === 'enableMic' ? this.props.muteButtonRef : undefined}
            eventID={eventID}
            testID={testID}
            icon={icon}
            tooltip={this.langTerm(tooltip)}
            style={this.style('button')}
            iconContainerStyle={this.style('controlButtonContainer', toggled && `${toggled}ButtonToggled`)}
            iconStyle={this.style(
              'icon',
              name === 'endCall' && 'endCallIcon',
              name === 'refreshPatientDisabled' && 'disabledIcon',
            )}
            activeOpacity={1}
            onPress={() => this.props[name]?.()}
          />
        );
      }

      override render(): ReactNode {
        const { style, testID = 'control-button-bar' } = this.props;
        return (
          <View
            className={this.getRootClassName()}
            style={this.style('container', style)}
            role="toolbar"
            testID={testID}
          >
            {this.getControlButtons().map(this.renderControlButton)}
          </View>
        );
      }
    },
);
