import { rarezeStyleFactory } from '@/framework';

export const prescriptionFragmentStyles = rarezeStyleFactory((theme) => ({
  // A side bar needs the room for the names of drugs.
  rows: { desktop: { paddingRight: 0 } },
  separator: { borderTopWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  notice: { marginVertical: 8, paddingTop: 12, paddingHorizontal: 16, backgroundColor: theme.SORBET_COLOR },
  noticeText: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_XSMALL,
    color: theme.FONT_ASPHALT,
    textAlign: 'center',
  },
}));
