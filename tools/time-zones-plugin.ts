import { createRequire } from 'node:module';
import type { Plugin } from 'vite';

const FIRST_YEAR = 1970;
/** A build may be in use for long, and appointments are made far ahead. */
const YEARS_AHEAD = 20;
const MODULE = 'moment-timezone';

/**
 * Cuts the time zones' rules to the years that the application can meet: those of all years are most of the library's
 * size, and the package's own excerpt ends too soon.
 */
export function timeZoneRules(): Plugin {
  return {
    name: 'time-zone-rules',
    enforce: 'pre',
    resolveId: (id) => (id === MODULE ? `\0${MODULE}` : undefined),
    load(id) {
      if (id !== `\0${MODULE}`) return undefined;
      const require = createRequire(import.meta.url);
      const { tz } = require(`${MODULE}/moment-timezone-utils.js`);
      const { version, zones, links } = require(`${MODULE}/data/packed/latest.json`);
      const lastYear = new Date().getFullYear() + YEARS_AHEAD;
      const rules = tz.filterLinkPack({ version, zones: zones.map(tz.unpack), links }, FIRST_YEAR, lastYear);
      return `import moment from '${MODULE}/moment-timezone.js';
        moment.tz.load(${JSON.stringify(rules)});
        export default moment;`;
    },
  };
}
