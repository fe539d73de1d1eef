/*
 * Gives scenes a sheet of their own that adds nothing to slateStyles.
 */
import { slateStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const sceneStyles = rarezeStyleFactory(() => ({}), slateStyles);
