import { type ReactNode, useContext } from 'react';
import { ZOContext } from '@/framework';
import type { Store } from '@/store';

/** Gives its children a store of samples, since the application's own may hold a real session. */
export function WithStore({ store, children }: { store: Store; children: ReactNode }) {
  const context = useContext(ZOContext);
  return <ZOContext.Provider value={{ ...context, store }}>{children}</ZOContext.Provider>;
}
