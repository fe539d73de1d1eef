const ICONS: Readonly<Record<string, string>> = {
  TouchID: 'fal-fa-fingerprint',
  FaceID: 'fak-fa-face-id',
  IrisScanner: 'fak-fa-eye-scan',
};

/** The glyph for a kind of biometric sensor. */
export const biometryTypeToIconName = (biometryType: string | null | undefined) =>
  ICONS[biometryType ?? ''] ?? 'fal-fa-user-lock';
