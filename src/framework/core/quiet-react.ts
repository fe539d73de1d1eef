/**
 * A development build of React says once that a component reassigns `this.props`, because it reads the resolved
 * properties back. That is on purpose here, so the message would only hide others.
 */
if (process.env.NODE_ENV !== 'production') {
  const write = console.error;
  console.error = (...args: unknown[]) => {
    if (!String(args[0]).includes('reassigning its own `this.props`')) write.apply(console, args);
  };
}
