import { Button, type ButtonProps } from '@/app/kit';

/** Leads on to the next step, and is the one that Enter presses. */
export const NextButton = (props: Omit<ButtonProps, 'ref'>) => <Button testID="next" actionable {...props} />;
