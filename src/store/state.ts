import { models } from './records';
import { _actionNameAlias, type ActionsOf, type PayloadOf, type StateOf } from './template';
import * as ui from './ui';

type Merged<Models> = Models extends readonly [infer First, ...infer Rest] ? First & Merged<Rest> : unknown;
type Everything = Merged<typeof models>;
type MergedTemplates<Models> = Models extends readonly [{ template: infer First }, ...infer Rest]
  ? First & MergedTemplates<Rest>
  : unknown;

/** Every member of the later modules over those of the earlier ones. */
const data: MergedTemplates<typeof models> = Object.assign({}, ...models.map((model) => model.template));

export const template = {
  ui: _actionNameAlias('UI', ui.template),
  data: _actionNameAlias(null, data),
};

const { template: _template, ...all } = Object.assign({}, ui, ...models) as typeof ui & Everything;
export const selectors: Selectors = all;

export type Selectors = Omit<typeof ui & Everything, 'template'>;
export type StoreState = StateOf<typeof template>;
export type StoreActions = ActionsOf<typeof template>;

/** Any part of the state tree, with what the actions of its leaves take. */
export type StorePayload = PayloadOf<typeof template>;
