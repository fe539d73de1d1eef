/**
 * The service may write a date of birth as a time: noon where the practice is, or the day's beginning there as a time in
 * UTC. In another zone that falls on the day before or after. The day that is meant is the one that is written.
 */
const TIME_OF_BIRTH = /("\w*dob":\s*"\d{4}-\d\d-\d\d)T[^"]*/g;

/** Of an answer or a stored document. */
export const readJSON = (text: string, revive?: (name: string, value: unknown) => unknown) =>
  JSON.parse(text.replace(TIME_OF_BIRTH, '$1'), revive);
