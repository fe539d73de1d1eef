import type { ReactNode } from 'react';
import { componentFactory, type StyleInput, View } from '@/framework';
import { audioMeterStyles } from './audio-meter-styles';

interface AudioMeterProps {
  /** In percent. */
  audioLevel?: number;
  /** Places the bar; by default it stands along its parent's right edge. */
  meterStyle?: StyleInput;
  /** Places the fill; by default it rises from the bottom. */
  levelStyle?: StyleInput;
}

/** A bar that shows how loud a participant is. */
export const AudioMeter = componentFactory(
  'AudioMeter',
  ({ Parent }) =>
    class AudioMeter extends Parent<AudioMeterProps> {
      static override styleSheet = audioMeterStyles;

      override render(): ReactNode {
        const { audioLevel = 0, meterStyle, levelStyle, testID = 'audioMeter' } = this.props;
        return (
          <View style={this.style('baseAudioMeter', meterStyle ?? 'audioMeterPosition')} testID={testID}>
            <View
              style={[
                this.style('baseAudioLevel', levelStyle ?? 'audioLevelPosition'),
                { height: `${audioLevel}%` },
              ]}
            />
          </View>
        );
      }
    },
);
