/** The API's host beside a host of the service: "staging.rareze.com" has "api-staging.rareze.com". */
export function getAPIEndpointFromHost(host: string, serviceDomain = 'rareze.com'): string {
  const dot = host.indexOf('.');
  if (dot < 1 || !host.slice(dot + 1).startsWith(serviceDomain)) return host;
  const label = host.slice(0, dot);
  const version = Number.parseInt(label.replace(/^api(?=\d)/, ''), 10);
  const suffix = label.replace(/^api\d*-?/, '');
  const number = Number.isNaN(version) ? '' : version + 1;
  return `api${number}${suffix === '' || suffix === 'app' ? '' : `-${suffix}`}${host.slice(dot)}`;
}
