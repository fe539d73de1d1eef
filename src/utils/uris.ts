export interface URIParts {
  href: string;
  /** "https:", or "" for a path alone. */
  protocol: string;
  /** Scheme and host, such as "https://api.example.test:8443". */
  origin: string;
  /** Host name with its port. */
  host: string;
  hostname: string;
  port: string;
  pathname: string;
  search: string;
  hash: string;
  params: Record<string, unknown>;
}

const URI =
  /^(?:([a-z][a-z0-9+.-]*:)?\/\/(?:[^/?#@]*@)?(\[[^\]]*\]|[^/?#:]*)(?::(\d+))?)?([^?#]*)(\?[^#]*)?(#.*)?$/i;

function decode(text: string): string {
  try {
    return decodeURIComponent(text.replace(/\+/g, ' '));
  } catch {
    return text;
  }
}

function convert(text: string): unknown {
  if (text === 'true') return true;
  if (text === 'false') return false;
  if (text === 'null') return null;
  // Only a number that reads back the same: a telephone number or an id with leading zeros stays a text.
  return text !== '' && String(Number(text)) === text && Number.isFinite(Number(text)) ? Number(text) : text;
}

/** Takes any address apart, those of an application scheme and bare paths too. */
export function parseURIParts(
  address: string | null | undefined,
  { convertParams = false }: { convertParams?: boolean } = {},
): URIParts {
  const href = (address ?? '').trim();
  const [, protocol = '', hostname = '', port = '', pathname = '', search = '', hash = ''] =
    URI.exec(href) ?? [];
  const host = hostname.toLowerCase() + (port && `:${port}`);
  const params: Record<string, unknown> = Object.create(null);
  for (const pair of search.slice(1).split('&').filter(Boolean)) {
    const [name = '', ...value] = pair.split('=');
    const text = decode(value.join('='));
    params[decode(name)] = convertParams ? convert(text) : text;
  }
  return {
    href,
    protocol: protocol.toLowerCase(),
    origin: host && `${protocol.toLowerCase()}//${host}`,
    host,
    hostname: hostname.toLowerCase(),
    port,
    pathname,
    search,
    hash,
    params: { ...params },
  };
}

/** "?a=1&b=2", or "" for an empty record. The key filter renames a member, or drops it with false. */
export function toQueryString(
  record: Record<string, unknown> | null | undefined,
  keyFilter?: ((key: string, value: unknown) => string | false | undefined) | null,
  prefix = '?',
): string {
  const pairs: string[] = [];
  const add = (name: string, value: unknown) => {
    if (value == null) return;
    if (Array.isArray(value)) for (const item of value) add(`${name}[]`, item);
    else if (typeof value === 'object' && !(value instanceof Date)) {
      for (const [key, item] of Object.entries(value)) add(`${name}[${key}]`, item);
    } else {
      const text = value instanceof Date ? value.toISOString() : String(value);
      pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(text)}`);
    }
  };
  for (const [key, value] of Object.entries(record ?? {})) {
    const name = keyFilter ? keyFilter(key, value) : key;
    if (name) add(name, value);
  }
  return pairs.length > 0 ? prefix + pairs.join('&') : '';
}
