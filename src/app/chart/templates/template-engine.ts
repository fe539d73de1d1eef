import dust from 'dustjs-linkedin/lib/dust.js';
import 'dustjs-linkedin/lib/compiler.js';

const { filter } = dust;

dust.config.whitespace = true;
dust.isEmpty = (value) => (Array.isArray(value) ? value.length === 0 : value == null || value === false);
dust.filter = (value, auto, filters, context) =>
  filter(value, auto, filters, context) || context.get('_default');

/** Rejects when the source is no Dust template. */
export const renderDust = (source: string, variables: object) =>
  new Promise<string>((resolve, reject) => {
    const template = dust.loadSource(dust.compile(source));
    dust.render(template, variables, (error, output = '') => (error ? reject(error) : resolve(output)));
  });
