/*
 * Sets the reassign modal out as a row, with a list column that takes the spare width beside the
 * filter panel, on top of the shared provider choice styles. The content containers give up their
 * own padding and gap, so the spacing inside the list column must come from the column itself.
 */
import { rarezeStyleFactory } from '@/framework';
import { providerChoiceModalStyles } from '../provider-choice-styles';

export const reassignToProviderModalStyles = rarezeStyleFactory(
  (theme) => {
    // Spacings scale with this value: at 20, the list column gets 15 above and below, and the
    // plain content view stays 60 short of the app's height.
    const padding = theme.DEFAULT_PADDING;
    return {
      container: { desktop: { width: 820, maxWidth: '100%' } },
      contentContainer: { paddingHorizontal: 0, paddingBottom: 0 },
      contentScrollContainer: { flexDirection: 'row', alignItems: 'stretch', gap: 0 },
      contentPlainView: { maxHeight: theme.APP_HEIGHT - padding * 3 },
      listColumn: {
        flex: 1,
        gap: 8,
        paddingVertical: padding * 0.75,
        desktop: { paddingHorizontal: padding },
      },
      hidden: { display: 'none' },
      title: {
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_MEDIUM,
        color: theme.FONT_ASPHALT,
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      },
      sortRow: {
        flexDirection: 'row',
        alignItems: 'center',
        gap: 8,
        paddingRight: theme.DEFAULT_FIELD_PADDING / 2,
      },
      sortIcon: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY03_COLOR },
      sortField: { flex: 1, desktop: { maxWidth: 190, marginRight: 'auto' } },
      buttons: {
        flexDirection: 'row',
        justifyContent: 'flex-end',
        gap: 12,
        paddingTop: 8,
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      },
    };
  },
  [providerChoiceModalStyles],
);
