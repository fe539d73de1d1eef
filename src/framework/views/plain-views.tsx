// Views for what a long list repeats hundreds of times. Each is one element without handlers, measuring or a layer
// of its own, and costs a fraction of a native view to mount and to paint.
import type { CSSProperties, ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { StyleValue } from './host-props';

interface PlainProps {
  style?: StyleValue;
  className?: string;
  children?: ReactNode;
}

/** The web's registry takes any CSS, and tells the classes and inline rules that stand for a list of styles. */
const Registry = StyleSheet as typeof StyleSheet & {
  create<Name extends string>(styles: Record<Name, CSSProperties>): Record<Name, object>;
  resolve(styles: unknown[]): [className: string, inline: CSSProperties | null];
};

const RESET = { border: '0 solid black', boxSizing: 'border-box', minWidth: 0 } as const;

// A name that ends in "$raw" becomes one class, over which every other style wins.
const sheet = Registry.create({
  plainView$raw: {
    ...RESET,
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    alignContent: 'flex-start',
    minHeight: 0,
  },
  plainText$raw: {
    ...RESET,
    font: '14px System',
    minHeight: 'min-content',
    textAlign: 'start',
    whiteSpace: 'pre-wrap',
    wordWrap: 'break-word',
  },
  oneLine: { maxWidth: '100%', overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
  plainImage$raw: { objectFit: 'cover' },
});

function getLook(styles: unknown[], className?: string) {
  const [classes, inline] = Registry.resolve(styles);
  return { className: className ? `${classes} ${className}` : classes, style: inline ?? undefined };
}

/** Lays its children out as a `View` does. It anchors absolute ones only with `position: 'relative'`. */
export function PlainView({ style, className, children }: PlainProps) {
  return <div {...getLook([sheet.plainView$raw, style], className)}>{children}</div>;
}

/** A text that stands by itself, not within another one. Its style has to name its font and its colour. */
export function PlainText({ style, className, isOneLine, children }: PlainProps & { isOneLine?: boolean }) {
  return (
    <div dir="auto" {...getLook([sheet.plainText$raw, isOneLine && sheet.oneLine, style], className)}>
      {children}
    </div>
  );
}

/** A picture that covers its box. Screen readers pass over it. */
export function PlainImage({ uri, style, onError }: { uri: string; style?: StyleValue; onError?(): void }) {
  // Without the key the former picture, which may be another person's, would stay until the new one has loaded.
  return (
    <img
      key={uri}
      src={uri}
      alt=""
      draggable={false}
      onError={onError}
      {...getLook([sheet.plainImage$raw, style])}
    />
  );
}
