/*
 * Registers SelectLanguageModal under its name, as a side effect of importing this module.
 */
import { registerModals } from '@/app/kit';
import { SelectLanguageModal } from './language-choice/select-language-modal';

registerModals({ SelectLanguageModal });
