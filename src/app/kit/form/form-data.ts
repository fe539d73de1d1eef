import type { FormData } from '@/framework';

/** "address.city" as its two steps; a point after a backslash belongs to a name. */
const stepsOf = (name: string) =>
  (name.match(/(?:\\.|[^.\\])+/g) ?? []).map((step) => step.replace(/\\(.)/g, '$1'));

/** The value of the field of that name; undefined when the data has none, null when it is to be empty. */
export function readFormValue(data: Readonly<FormData>, name: string): unknown {
  let value: unknown = data;
  for (const step of stepsOf(name)) {
    if (value === null || typeof value !== 'object' || !Object.hasOwn(value, step)) return undefined;
    value = (value as FormData)[step];
  }
  return value;
}

export function writeFormValue(data: FormData, name: string, value: unknown): void {
  const steps = stepsOf(name);
  const last = steps.pop();
  if (last === undefined) return;
  let target = data;
  for (const step of steps) {
    if (!Object.hasOwn(target, step) || target[step] === null || typeof target[step] !== 'object')
      target[step] = {};
    target = target[step] as FormData;
  }
  target[last] = value;
}
