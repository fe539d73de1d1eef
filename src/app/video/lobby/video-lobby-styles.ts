import { FILL, rarezeStyleFactory } from '@/framework';

export const videoLobbyStyles = rarezeStyleFactory((theme) => {
  const text = { ...theme.FONT_REGULAR, color: theme.FONT_ASPHALT, fontSize: theme.FONT_SIZE_XMEDIUM };
  return {
    container: { flex: 1, backgroundColor: theme.WHITE_COLOR },
    success: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 20, padding: 15 },
    heading: { minHeight: 120, alignItems: 'center', justifyContent: 'flex-end', gap: 15 },
    title: { ...text, textAlign: 'center', lineHeight: theme.FONT_SIZE_XMEDIUM * 1.4 },
    name: theme.FONT_SEMIBOLD,
    preview: {
      width: '70%',
      maxWidth: 320,
      aspectRatio: 3 / 4,
      overflow: 'hidden',
      borderRadius: 5,
      backgroundColor: '#1F2937',
    },
    picture: FILL,
    avatarCover: { ...FILL, alignItems: 'center', justifyContent: 'center' },
    nameTag: {
      ...theme.FONT_REGULAR,
      position: 'absolute',
      bottom: 5,
      left: 5,
      maxWidth: '90%',
      paddingVertical: 2,
      paddingHorizontal: 6,
      borderRadius: 2,
      backgroundColor: '#111827a6',
      color: theme.WHITE_COLOR,
      fontSize: 12,
    },
    actions: { width: '100%', maxWidth: 400, minHeight: 184, alignItems: 'center', gap: 15 },
    circles: { flexDirection: 'row', gap: 10 },
    join: { alignSelf: 'stretch' },
    supportIcon: { color: theme.MAIN_COLOR },
  };
});
