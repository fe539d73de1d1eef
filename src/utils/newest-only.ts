/**
 * For requests of which only the newest counts. Each call stands for a new one, and what it answers tells whether that
 * is still the newest.
 */
export function newestOnly(): () => () => boolean {
  let newest = 0;
  return () => {
    newest += 1;
    const own = newest;
    return () => own === newest;
  };
}
