/** For `catch` after a form was read or an action was run: both show their own failures. */
export function alreadyShown(): void {}
