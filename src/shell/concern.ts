import type { ApplicationBase } from '@/app/kit';
import { type Mixin, mixinFactory } from '@/framework';
import type { ApplicationCore, ApplicationProps, ApplicationState } from './application-types';

/** The application's frame, with what the other concerns bring. */
type Surroundings<Own> = Omit<ApplicationCore, keyof Own> &
  ApplicationBase & { props: Readonly<ApplicationProps>; state: Readonly<ApplicationState> };

interface ConcernContext<Own> {
  Parent: Omit<typeof ApplicationBase, 'prototype'> & (new (props: ApplicationProps) => Surroundings<Own>);
  componentName: string;
}

/**
 * A mixin of the application core for one concern: it brings the operations of the given interface, and sees
 * those of all others on `this`.
 */
export const concernFactory = mixinFactory as <Own extends object>(
  name: string,
  definer: (context: ConcernContext<Own>) => new (props: ApplicationProps) => Own,
) => Mixin<Own>;
