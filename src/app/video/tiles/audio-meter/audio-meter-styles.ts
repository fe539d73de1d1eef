/*
 * Separates the colours of the meter from its default placement, so a caller can replace the
 * position of bar or fill and keep the look.
 */
import { rarezeStyleFactory } from '@/framework';

export const audioMeterStyles = rarezeStyleFactory((theme) => ({
  baseAudioMeter: { backgroundColor: theme.GREY_COLOR },
  audioMeterPosition: { position: 'absolute', top: 0, right: 0, bottom: 0, width: 5 },
  baseAudioLevel: { backgroundColor: '#2CD671', maxHeight: '100%' },
  audioLevelPosition: { position: 'absolute', right: 0, bottom: 0, left: 0 },
}));
