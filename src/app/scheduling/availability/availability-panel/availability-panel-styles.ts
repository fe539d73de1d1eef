import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const availabilityPanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: {
      flexShrink: 1,
      minHeight: 0,
      paddingHorizontal: theme.DEFAULT_PADDING / 1.5,
      paddingBottom: theme.DEFAULT_PADDING / 1.5,
    },
  }),
  [panelBaseStyles],
);
