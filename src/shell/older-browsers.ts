// What the application takes for granted and Chrome 99 lacks. Android 6 gets no Chrome newer than 106,
// Android 7 none newer than 119. Below 99 the start page says that the browser is too old.

URL.canParse ??= (url, base) => {
  try {
    return Boolean(new URL(url, base));
  } catch {
    return false;
  }
};

AbortSignal.any ??= (signals) => {
  const any = new AbortController();
  for (const signal of signals) {
    if (signal.aborted) any.abort(signal.reason);
    else signal.addEventListener('abort', () => any.abort(signal.reason), { signal: any.signal });
  }
  return any.signal;
};

function addToLists(name: string, value: (this: unknown[], ...args: never[]) => unknown[]): void {
  if (!(name in Array.prototype)) Object.defineProperty(Array.prototype, name, { value });
}

addToLists('toSorted', function (compare?: (one: unknown, other: unknown) => number) {
  return [...this].sort(compare);
});
addToLists('toReversed', function () {
  return [...this].reverse();
});
