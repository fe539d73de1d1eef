/** The page's window; none in plain Node, where tests and tools load these modules, too. */
export const getWindow = () => (typeof window === 'undefined' ? undefined : window);
