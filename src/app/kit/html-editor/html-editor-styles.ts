import { rarezeStyleFactory } from '@/framework';

export const htmlEditorStyles = rarezeStyleFactory((theme) => ({
  container: {
    minHeight: 200,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: theme.BORDER_COLOR,
    borderRadius: theme.DEFAULT_BORDER_RADIUS,
  },
  webview: { flex: 1 },
  // The editor must have its size while it starts, to lay out its buttons.
  webviewHidden: { opacity: 0 },
  loadingSpinner: { position: 'absolute', top: 0, left: 0, right: 0, padding: theme.DEFAULT_PADDING * 2 },
}));
