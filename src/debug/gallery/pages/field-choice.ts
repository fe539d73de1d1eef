export interface FieldDescriptor<Kind extends string = string> {
  kind: Kind;
  caption?: string;
  props?: Readonly<Record<string, unknown>>;
}

/** "text" asks for a part of the kind's name, "field:email" for a property's text, "!field:email" for any other. */
function passes({ kind, props }: FieldDescriptor, term: string): boolean {
  const [name = '', text] = term.split(':').map((piece) => piece.trim());
  if (text === undefined) return kind.toLowerCase().includes(name.toLowerCase());
  if (!props) return true;
  return name.startsWith('!') ? props[name.slice(1)] !== text : props[name] === text;
}

/** The fields that pass all terms of the filter, each with its key in the form: "TextField-2-default". */
export function chooseFields<D extends FieldDescriptor>(descriptors: readonly D[], filter = '') {
  const terms = filter.split(',').filter((term) => term.trim());
  const counts = new Map<string, number>();
  return descriptors
    .filter((descriptor) => terms.every((term) => passes(descriptor, term)))
    .map((descriptor) => {
      const { kind } = descriptor;
      const count = (counts.get(kind) ?? 0) + 1;
      counts.set(kind, count);
      return { ...descriptor, key: `${count === 1 ? kind : `${kind}-${count}`}-default` };
    });
}
