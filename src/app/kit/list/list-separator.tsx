import type { StyleValue } from '@/framework';
import { ContainerView } from '../container-view/container-view';

/** Draws the line between two rows of a list. */
export const renderSeparatorFactory = (style?: StyleValue) => (section: unknown, row: unknown) => (
  <ContainerView key={`${section}-${row}`} style={style} />
);
