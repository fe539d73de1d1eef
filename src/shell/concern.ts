import { type ComponentBase, type Mixin, mixinFactory } from '../framework';
import type { ApplicationCore, ApplicationProps, ApplicationState } from './application-types';

/** A component below the core, with what the other concerns bring. */
type Surroundings<Own> = Omit<ApplicationCore, keyof Own> &
  ComponentBase & { props: Readonly<ApplicationProps>; state: Readonly<ApplicationState> };

interface ConcernContext<Own> {
  Parent: Omit<typeof ComponentBase, 'prototype'> & (new (props: ApplicationProps) => Surroundings<Own>);
  componentName: string;
}

/**
 * A mixin of the application core for one concern: it brings the operations of the given interface, and sees
 * those of all others on `this`.
 */
export const concernFactory = mixinFactory as unknown as <Own extends object>(
  name: string,
  definer: (context: ConcernContext<Own>) => new (props: ApplicationProps) => Own,
) => Mixin<Own>;
