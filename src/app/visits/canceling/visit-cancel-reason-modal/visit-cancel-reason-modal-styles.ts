import { alertModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitCancelReasonModalStyles = rarezeStyleFactory(
  (theme) => ({
    form: { alignSelf: 'stretch', desktop: { paddingHorizontal: theme.DEFAULT_PADDING / 2 } },
  }),
  [alertModalStyles],
);
