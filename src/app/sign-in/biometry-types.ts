const ICONS: Readonly<Record<string, string>> = {
  TouchID: 'fal-fa-fingerprint',
  FaceID: 'fak-fa-face-id',
  IrisScanner: 'fak-fa-eye-scan',
};

const NAMES: Readonly<Record<string, string>> = {
  TouchID: 'Touch ID',
  FaceID: 'Face ID',
  IrisScanner: 'Iris ID',
};

type BiometryType = string | null | undefined;

/** The glyph for a kind of biometric sensor. */
export const biometryTypeToIconName = (type: BiometryType) => ICONS[type ?? ''] ?? 'fal-fa-user-lock';

/** What people call it; false without a sensor. */
export const biometryTypeToString = (type: BiometryType) => !!type && (NAMES[type] ?? 'Biometric ID');
