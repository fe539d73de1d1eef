import { extend, get, noe, set } from '@/utils';
import { mixinFactory } from '../base';

type Settings = Record<string, unknown>;

/** Reads what a link into the application asked for. */
export const IntentParamsHelper = mixinFactory(
  'IntentParamsHelper',
  ({ Parent }) =>
    class IntentParamsHelper extends Parent {
      /** The defaults with the link's values at the paths that each name stands for; null where neither has one. */
      fetchIntentParams<T extends Settings = Settings>(
        names: readonly string[] | Readonly<Record<string, string>> | null | undefined,
        defaults: T = {} as T,
      ): T & { hasURLParams: boolean } & Settings {
        const result = extend<T & { hasURLParams: boolean } & Settings>(true, {}, defaults, {
          hasURLParams: false,
        });
        const params = this.getStore()?.resolve('ui.intentParams');
        const paths = Array.isArray(names) ? names.map((name) => [name, name]) : Object.entries(names ?? {});
        for (const [name, path] of paths as [string, string][]) {
          const value = (params as Settings | undefined)?.[name];
          if (!noe(value)) result.hasURLParams = true;
          set(result, path, noe(value) ? get(result, path, null) : value);
        }
        return result;
      }

      /** Forgets parameters that were used. Answers whether that worked. */
      async removeIntentParams(names: readonly string[]): Promise<boolean> {
        try {
          await this.getStore(({ state, actions, dispatch }) => {
            const kept = Object.entries(state.ui.intentParams ?? {}).filter(
              ([name]) => !names.includes(name),
            );
            return dispatch(actions.updateUIIntentParams(Object.fromEntries(kept)));
          });
          return true;
        } catch (error) {
          this.airbrakeError('Removing intent parameters failed', error);
          return false;
        }
      }
    },
);
