/** The telephone number shown when a practice has none of its own. */
export const DEFAULT_SUPPORT_NUMBER = '(800) 555-0199';

/** The longest error text that is shown to a person as it came. */
export const MAX_ERROR_LENGTH = 300;
