/** Zones by what a device tells of itself: January's offset in minutes, 1 with daylight saving, "s" in the south. */
const ZONES_BY_OFFSETS = readTable(`
  -660,0 Pacific/Pago_Pago; -600,1 America/Adak; -600,0 Pacific/Honolulu; -570,0 Pacific/Marquesas;
  -540,0 Pacific/Gambier; -480,0 Pacific/Pitcairn; -540,1 America/Anchorage; -480,1 America/Los_Angeles;
  -420,0 America/Phoenix; -420,1 America/Denver; -360,1 America/Chicago; -300,1 America/New_York;
  -360,0 America/Guatemala; -360,1,s Pacific/Easter; -300,0 America/Bogota; -270,0 America/Caracas;
  -240,1 America/Halifax; -240,0 America/Santo_Domingo; -240,1,s America/Santiago; -210,1 America/St_Johns;
  -180,1 America/Godthab; -180,0 America/Argentina/Buenos_Aires; -180,1,s America/Montevideo;
  -120,0 America/Noronha; -120,1 America/Noronha; -60,1 Atlantic/Azores; -60,0 Atlantic/Cape_Verde; 0,0 UTC;
  0,1 Europe/London; 60,1 Europe/Berlin; 60,0 Africa/Lagos; 60,1,s Africa/Windhoek; 120,1 Asia/Beirut;
  120,0 Africa/Johannesburg; 180,0 Asia/Baghdad; 180,1 Europe/Moscow; 210,1 Asia/Tehran; 240,0 Asia/Dubai;
  240,1 Asia/Baku; 270,0 Asia/Kabul; 300,1 Asia/Yekaterinburg; 300,0 Asia/Karachi; 330,0 Asia/Kolkata;
  345,0 Asia/Kathmandu; 360,0 Asia/Dhaka; 360,1 Asia/Omsk; 390,0 Asia/Rangoon; 420,1 Asia/Krasnoyarsk;
  420,0 Asia/Jakarta; 480,0 Asia/Shanghai; 480,1 Asia/Irkutsk; 525,0 Australia/Eucla; 525,1,s Australia/Eucla;
  540,1 Asia/Yakutsk; 540,0 Asia/Tokyo; 570,0 Australia/Darwin; 570,1,s Australia/Adelaide;
  600,0 Australia/Brisbane; 600,1 Asia/Vladivostok; 600,1,s Australia/Sydney; 630,1,s Australia/Lord_Howe;
  660,1 Asia/Kamchatka; 660,0 Pacific/Noumea; 690,0 Pacific/Norfolk; 720,1,s Pacific/Auckland;
  720,0 Pacific/Tarawa; 765,1,s Pacific/Chatham; 780,0 Pacific/Tongatapu; 780,1,s Pacific/Apia;
  840,0 Pacific/Kiritimati`);

/** Zones with the same offsets, told apart by when their daylight saving begins. */
const LOOKALIKES = readTable(`
  America/Denver America/Denver,America/Mazatlan; America/Chicago America/Chicago,America/Mexico_City;
  America/Santiago America/Santiago,America/Asuncion,America/Campo_Grande;
  America/Montevideo America/Montevideo,America/Sao_Paulo;
  Asia/Beirut Asia/Amman,Asia/Jerusalem,Asia/Beirut,Europe/Helsinki,Asia/Damascus;
  Pacific/Auckland Pacific/Auckland,Pacific/Fiji; America/Los_Angeles America/Los_Angeles,America/Santa_Isabel;
  America/New_York America/Havana,America/New_York; America/Halifax America/Goose_Bay,America/Halifax;
  America/Godthab America/Miquelon,America/Godthab; Asia/Dubai Europe/Moscow; Asia/Dhaka Asia/Yekaterinburg;
  Asia/Jakarta Asia/Omsk; Asia/Shanghai Asia/Krasnoyarsk,Australia/Perth; Asia/Tokyo Asia/Irkutsk;
  Australia/Brisbane Asia/Yakutsk; Pacific/Noumea Asia/Vladivostok; Pacific/Tarawa Asia/Kamchatka,Pacific/Fiji;
  Pacific/Tongatapu Pacific/Apia; Asia/Baghdad Europe/Minsk; Asia/Baku Asia/Yerevan,Asia/Baku;
  Africa/Johannesburg Asia/Gaza,Africa/Cairo`);

/** A time, on the device's own clock, at which each lookalike's daylight saving had just begun. */
const DAYLIGHT_SAVING_STARTS = readTable(`
  America/Denver 2011-03-13T03:00; America/Mazatlan 2011-04-03T03:00; America/Chicago 2011-03-13T03:00;
  America/Mexico_City 2011-04-03T03:00; America/Asuncion 2012-10-07T03:00; America/Santiago 2012-10-03T03:00;
  America/Campo_Grande 2012-10-21T05:00; America/Montevideo 2011-10-02T03:00;
  America/Sao_Paulo 2011-10-16T05:00; America/Los_Angeles 2011-03-13T08:00;
  America/Santa_Isabel 2011-04-05T08:00; America/Havana 2012-03-10T02:00; America/New_York 2012-03-10T07:00;
  Europe/Helsinki 2013-03-31T05:00; Pacific/Auckland 2011-09-26T07:00; America/Halifax 2011-03-13T06:00;
  America/Goose_Bay 2011-03-13T02:01; America/Miquelon 2011-03-13T05:00; America/Godthab 2011-03-27T01:00;
  Asia/Amman 2013-03-29T01:00; Asia/Beirut 2013-03-31T02:00; Asia/Damascus 2013-04-06T02:00;
  Asia/Jerusalem 2013-03-29T05:00; Asia/Baku 2013-03-31T04:00; Asia/Yerevan 2013-03-31T03:00;
  Asia/Gaza 2010-03-27T04:00; Africa/Cairo 2010-05-01T03:00; Pacific/Apia 2010-11-01T01:00;
  Pacific/Fiji 2010-12-01T00:00; Australia/Perth 2008-11-01T01:00; Europe/Moscow 2010-07-15T01:00;
  Europe/Minsk 2010-07-15T01:00; Asia/Yekaterinburg 2010-07-15T01:00; Asia/Omsk 2010-07-15T01:00;
  Asia/Krasnoyarsk 2010-07-15T01:00; Asia/Irkutsk 2010-07-15T01:00; Asia/Yakutsk 2010-07-15T01:00;
  Asia/Vladivostok 2010-07-15T01:00; Asia/Kamchatka 2010-07-15T01:00`);

/** Every zone that a device can be found to be in by its offsets alone. */
export const detectableZones: readonly string[] = [...new Set(ZONES_BY_OFFSETS.values())];

/** The name of a zone that keeps the device's time; the device's own setting may have another name for it. */
export function detectTimeZone(): string | undefined {
  // The key is made from this year's offsets, so a zone is looked up by the rules in force now;
  // the past years serve to tell lookalikes apart.
  const year = new Date().getFullYear();
  // Where clocks change, one of these two falls in daylight saving time, and which one it is tells
  // north from south.
  const [january, june] = [januaryOffset(year), juneOffset(year)];
  // The smaller offset goes into the key, which in the south is June's. Berlin has 60 and 120 and
  // gives "60,1"; Sydney has 660 in January and 600 in June and gives "600,1,s"; Kolkata has 330
  // twice and gives "330,0". The text must match the table's keys exactly.
  const key = january === june ? `${january},0` : january < june ? `${january},1` : `${june},1,s`;
  // Offsets that the table doesn't list leave this undefined, and then the caller gets undefined
  // too.
  const zone = ZONES_BY_OFFSETS.get(key);
  const lookalikes = LOOKALIKES.get(zone ?? '')?.split(',') ?? [];
  // The first name whose date fits wins, so the order within a row of LOOKALIKES matters. Each
  // name there needs an entry in the table of starts: without one the date is invalid and the name
  // is never chosen. The entries carry no offset, so Date reads them on the device's clock. Denver
  // was at -420 in January 2011 and at -360 on 13 March at 03:00, so it stays America/Denver. When
  // no name fits, the zone found by offsets stands.
  return lookalikes.find((name) => savesDaylightAt(new Date(DAYLIGHT_SAVING_STARTS.get(name)!))) ?? zone;
}

/** Minutes east of UTC. */
const offsetAt = (date: Date) => 0 - date.getTimezoneOffset();
const januaryOffset = (year: number) => offsetAt(new Date(year, 0, 2));
/**
 * Months count from 0, so 5 is June.
 */
const juneOffset = (year: number) => offsetAt(new Date(year, 5, 2));

/**
 * Compares the offset at a date with the standard one of that date's own year, not of the current
 * year. So a zone that has since stopped changing its clocks can still be recognised: Minsk was at
 * 120 in January 2010 and at 180 that July.
 */
function savesDaylightAt(date: Date): boolean {
  // Months count from 0 here too, so this means September or later.
  const isLateInYear = date.getMonth() > 7;
  // Southern clocks go forward late in the year, when June holds the standard time; earlier dates
  // are measured against January.
  const base = (isLateInYear ? juneOffset : januaryOffset)(date.getFullYear());
  // Negative when the clock is ahead of the base: Auckland on 26 September 2011 gives 720 - 780 =
  // -60.
  const difference = base - offsetAt(date);
  // The "||" binds before the "?": west of UTC or late in the year any difference counts,
  // elsewhere the clock must be ahead. Tokyo stayed at 540 all through 2010, so Irkutsk's date
  // gives 0 and Asia/Tokyo remains.
  return base < 0 || isLateInYear ? difference !== 0 : difference < 0;
}

/**
 * Has to be a function declaration: the tables above call it while the module loads, when a const
 * down here would not be set yet. If a key comes twice, the last value stays.
 */
function readTable(text: string): Map<string, string> {
  // An entry must split into exactly two parts, so neither may contain a space, and a semicolon
  // after the last entry would add an empty one. Names joined by commas stay one text until
  // detectTimeZone splits them.
  return new Map(text.split(';').map((entry) => entry.trim().split(' ') as [string, string]));
}
