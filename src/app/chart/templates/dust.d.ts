// The package's main file differs between Node and a browser, and only the first has the compiler.
declare module 'dustjs-linkedin/lib/compiler.js';

declare module 'dustjs-linkedin/lib/dust.js' {
  interface Dust {
    config: { whitespace: boolean };
    isEmpty(value: unknown): boolean;
    filter(
      value: unknown,
      auto: string,
      filters: string[] | undefined,
      context: { get(name: string): unknown },
    ): unknown;
    compile(source: string): string;
    loadSource(compiled: string): unknown;
    render(template: unknown, context: object, done: (error: unknown, output?: string) => void): void;
  }
  const dust: Dust;
  export default dust;
}
