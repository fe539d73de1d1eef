/*
 * Registers the video settings modal with the kit as a side effect of being imported.
 */
import { registerModals } from '@/app/kit';
import { VideoSettingsModal } from './media-modals/video-settings-modal';

registerModals({ VideoSettingsModal });
