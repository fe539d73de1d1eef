import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const medicalInfoPanelStyles = rarezeStyleFactory(
  (theme) => ({
    // On a phone the lists reach from edge to edge, and bring their own indent.
    container: { flexGrow: 0, mobile: { paddingHorizontal: 0 } },
    titleText: {
      paddingBottom: theme.DEFAULT_PADDING / 2,
      mobile: { paddingHorizontal: theme.DEFAULT_PADDING },
    },
    formButtonsDirection: { justifyContent: 'center' },
  }),
  [panelBaseStyles],
);

export const allergiesPanelStyles = rarezeStyleFactory(
  () => ({ container: { paddingHorizontal: 0 } }),
  [panelBaseStyles],
);
