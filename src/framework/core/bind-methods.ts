const bound = new WeakSet<object>();

/**
 * Steps of the lifecycle, which are never passed on as callbacks. Unbound they stay quick: they run for every
 * component when it is made, and on each change of the store.
 */
const UNBOUND = new Set([
  'constructor',
  'render',
  'construct',
  'componentMounting',
  'componentMounted',
  'componentUnmounting',
  'onPropsUpdated',
  'UNSAFE_componentWillMount',
  'UNSAFE_componentWillReceiveProps',
  'componentDidMount',
  'componentWillUnmount',
  'shouldComponentUpdate',
  'resolveProps',
  'resolveState',
  'formatPropValue',
  'provideContext',
  'areUpdatesFrozen',
  'shouldClearInternalPropsCache',
  'isMounted',
  '_construct',
  '_invokeComponentWillMount',
  '_connectToStore',
  '_disconnect',
  '_composeStyleHelper',
  '_render',
  '_resolveState',
  '_mergeState',
  '_takeProps',
  '_refresh',
  '_redraw',
  '_announceProps',
  '_callHook',
]);

/** Whether the prototype is the one whose member of that name an instance really has. */
function isOutermost(prototype: object, name: string, instance: object): boolean {
  let outer = Object.getPrototypeOf(instance);
  while (!Object.hasOwn(outer, name)) outer = Object.getPrototypeOf(outer);
  return outer === prototype;
}

/**
 * Has each method read from an instance answer bound to it, so that it can be handed on as a callback. The
 * first reading leaves the bound method on the instance; `super.method()` finds the plain one.
 */
export function bindMethods(outermost: object, innermost: object): void {
  for (let own = outermost; !bound.has(own); own = Object.getPrototypeOf(own)) {
    bound.add(own);
    for (const name of Object.getOwnPropertyNames(own)) {
      const method = Object.getOwnPropertyDescriptor(own, name)!.value;
      if (typeof method !== 'function' || UNBOUND.has(name)) continue;
      const keep = (instance: object, value: unknown) =>
        Object.defineProperty(instance, name, { value, writable: true, configurable: true });
      Object.defineProperty(own, name, {
        configurable: true,
        get(this: object) {
          if (Object.hasOwn(this, name) || !isOutermost(own, name, this)) return method;
          const bound = method.bind(this);
          keep(this, bound);
          return bound;
        },
        set(this: object, value: unknown) {
          keep(this, value);
        },
      });
    }
    if (own === innermost) return;
  }
}
