/*
 * Holds the styles shared by the media modals: a column for the access notice, one for the
 * permission request and one for the device settings. They are combined with genericModalStyles,
 * because the modals set this sheet in place of the one GenericModal would use.
 */
import { genericModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const mediaModalStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5);
  // Without "as const" the alignment would widen to a plain string, which a text style does not
  // accept. The spreads below rely on it.
  const text = { ...theme.FONT_REGULAR, color, textAlign: 'center' } as const;
  return {
    accessColumn: {
      alignItems: 'center',
      paddingBottom: padding / 2,
      maxWidth: 640,
      mobile: { maxWidth: 272, marginTop: 10 },
    },
    accessIcon: { color: theme.MAKO_COLOR, fontSize: theme.FONT_SIZE_MEGA },
    accessTitle: {
      ...text,
      marginTop: 16,
      marginBottom: 8,
      fontSize: theme.IS_MOBILE ? theme.FONT_SIZE_XMEDIUM : theme.FONT_SIZE_MEDIUM,
    },
    accessDescription: { ...text, fontSize: theme.FONT_SIZE_XSMALL, lineHeight: 20 },

    permissionsColumn: { alignItems: 'center', paddingTop: padding, gap: padding, maxWidth: '100%' },
    heading: { ...text, fontSize: theme.FONT_SIZE_XHUGE },
    request: { ...text, fontSize: theme.FONT_SIZE_MEDIUM },
    semibold: theme.FONT_SEMIBOLD,
    picture: { width: 278, height: 108 },
    hint: { ...text, fontSize: theme.FONT_SIZE_SMALL },

    settingsColumn: { width: 380, maxWidth: '100%', gap: 10 },
    sectionHeading: { ...theme.FONT_SEMIBOLD, marginTop: 10, color, fontSize: theme.FONT_SIZE_SMALL },
    update: { marginTop: 10 },
  };
}, genericModalStyles);
