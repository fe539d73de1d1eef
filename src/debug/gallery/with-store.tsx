import { type ReactNode, useContext } from 'react';
import { ZOContext } from '@/framework';
import type { Store } from '@/store';

/** Its children read a store of samples. The application's own may hold a real session, and stays as it is. */
export function WithStore({ store, children }: { store: Store; children: ReactNode }) {
  const context = useContext(ZOContext);
  return <ZOContext.Provider value={{ ...context, store }}>{children}</ZOContext.Provider>;
}
