import moment, { type Moment } from 'moment-timezone';
import { getLocale, type Locale } from '@/language';
import type { User } from '../records/users';
import { detectableZones, detectTimeZone } from './device-time-zone';

export interface TimeZone {
  /** As records name it: "America/New_York". */
  name: string;
  /** "EST" */
  abbr: string;
  /** "-0500" */
  offset: string;
  /** "-05:00" */
  formattedOffset: string;
  label: string;
  /** Stands above a line in the list. */
  useSeparator?: boolean;
}

interface InTimeZone {
  timezone?: string | null;
}

const UNITED_STATES = [
  'America/Los_Angeles',
  'America/Phoenix',
  'America/Denver',
  'America/Chicago',
  'America/New_York',
  'America/Anchorage',
  'Pacific/Honolulu',
  'America/Adak',
  'America/Puerto_Rico',
  'Pacific/Pago_Pago',
];

const LONG_NAMES: Record<Locale, Record<string, string | undefined>> = {
  en_US: {
    PDT: 'Pacific Daylight Time',
    PST: 'Pacific Standard Time',
    MDT: 'Mountain Daylight Time',
    MST: 'Mountain Standard Time',
    CDT: 'Central Daylight Time',
    CST: 'Central Standard Time',
    EDT: 'Eastern Daylight Time',
    EST: 'Eastern Standard Time',
    AKDT: 'Alaska Daylight Time',
    AKST: 'Alaska Standard Time',
    HST: 'Hawaii Standard Time',
    HDT: 'Hawaii-Aleutian Daylight Time',
    AST: 'Atlantic Standard Time',
    SST: 'Samoa Standard Time',
  },
  es_MX: {
    PDT: 'Hora de verano del Pacífico',
    PST: 'Hora estándar del Pacífico',
    MDT: 'Hora de verano de la Montaña',
    MST: 'Hora estándar de la Montaña',
    CDT: 'Hora de verano del Centro',
    CST: 'Hora estándar del Centro',
    EDT: 'Hora de verano del Este',
    EST: 'Hora estándar del Este',
    AKDT: 'Hora de verano de Alaska',
    AKST: 'Hora estándar de Alaska',
    HST: 'Hora estándar de Hawái',
    HDT: 'Hora de verano de Hawái y Aleutianas',
    AST: 'Hora estándar del Atlántico',
    SST: 'Hora estándar de Samoa',
  },
};

const zones: Partial<Record<Locale, readonly TimeZone[]>> = {};

/** The zones to choose from: those of the United States, then the others from west to east. */
export function getTZObjects(): readonly TimeZone[] {
  const locale = getLocale();
  zones[locale] ??= [
    ...UNITED_STATES.map((name) => ({
      ...describeZone(name),
      ...(name === UNITED_STATES.at(-1) && { useSeparator: true }),
    })),
    ...detectableZones
      .filter((name) => !UNITED_STATES.includes(name))
      .map(describeZone)
      .sort((a, b) => Number(a.offset) - Number(b.offset)),
  ];
  return zones[locale];
}

function describeZone(name: string): TimeZone {
  const now = moment.tz(name);
  const [abbr, offset, formattedOffset] = [now.format('z'), now.format('ZZ'), now.format('Z')];
  const label = UNITED_STATES.includes(name)
    ? `(${abbr}) ${LONG_NAMES[getLocale()][abbr]} - ${readable(name.slice(name.lastIndexOf('/') + 1))}`
    : `(GMT${formattedOffset}) ${readable(name)}`;
  return { name, abbr, offset, formattedOffset, label };
}

const readable = (name: string) => name.replaceAll('_', ' ');

/** An account made elsewhere can be in a zone that isn't offered here, such as America/Detroit. */
const findZone = (name: string | null | undefined): TimeZone | undefined =>
  getTZObjects().find((zone) => zone.name === name) ??
  (name && moment.tz.zone(name) ? describeZone(name) : undefined);

/** The zone that a user or practice is in. */
export const timezoneObjForEntity = (entity: InTimeZone | null | undefined) => findZone(entity?.timezone);

/** Moves the date itself into the zone of a user or practice; it stays the same moment. */
export function getDateInEntityTimezone(
  entity: InTimeZone | null | undefined,
  date: Moment | null | undefined,
): Moment | undefined {
  if (!entity || !date) return undefined;
  const zone = timezoneObjForEntity(entity);
  return zone ? date.tz(zone.name) : date;
}

/** The device's zone, which may differ from that of the signed-in user. */
export const getCurrentTimezone = () => findZone(detectTimeZone());

/** Whether to ask a user if their time zone is still right. */
export function shouldFireTZDialogForUser(user: User | null | undefined): boolean {
  if (!user?.timezone) return true;
  return !user.has_overridden_timezone && user.timezone !== detectTimeZone();
}

/** The zone in which dates are shown, once someone who has one is signed in. */
export const getDisplayZone = () => moment().tz();

/** From now on every date is read and shown in this zone; in the device's own when none is given. */
export function handleTZUpdateForUser(zoneName: string | null | undefined): void {
  moment.tz.setDefault(zoneName ?? undefined);
}
