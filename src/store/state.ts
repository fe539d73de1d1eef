import * as core from './core';
import * as metrics from './metrics';
import { models } from './records';
import { _actionNameAlias, type ActionsOf, type PayloadOf, type StateOf } from './template';
import * as ui from './ui';

/** What all the modules export, taken together. */
type Merged<Modules> = Modules extends readonly [infer First, ...infer Rest] ? First & Merged<Rest> : unknown;

// Looks at the member `template` alone: the selectors beside it have types that rest on this one.
type MergedTemplates<Models> = Models extends readonly [infer First, ...infer Rest]
  ? First['template' & keyof First] & MergedTemplates<Rest>
  : unknown;

const data: MergedTemplates<typeof models> = Object.assign({}, ...models.map((model) => model.template));

export const template = {
  ui: _actionNameAlias('UI', ui.template),
  data: _actionNameAlias(null, data),
};

const modules = [ui, core, ...models, metrics] as const;
const { template: _template, ...functions } = Object.assign({}, ...modules);

/** Every selector by name. Each takes the state first. */
export const selectors: Selectors = functions;

export type Selectors = Omit<Merged<typeof modules>, 'template'>;
export type StoreState = StateOf<typeof template>;
export type StoreActions = ActionsOf<typeof template>;

/** Any part of the state tree, with what the actions of its leaves take. */
export type StorePayload = PayloadOf<typeof template>;
