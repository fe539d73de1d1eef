const STATES =
  'AL Alabama; AK Alaska; AZ Arizona; AR Arkansas; CA California; CO Colorado; CT Connecticut; DE Delaware; ' +
  'DC District of Columbia; FL Florida; GA Georgia; GU Guam; HI Hawaii; ID Idaho; IL Illinois; IN Indiana; ' +
  'IA Iowa; KS Kansas; KY Kentucky; LA Louisiana; ME Maine; MD Maryland; MA Massachusetts; MI Michigan; ' +
  'MN Minnesota; MS Mississippi; MO Missouri; MT Montana; NE Nebraska; NV Nevada; NH New Hampshire; ' +
  'NJ New Jersey; NM New Mexico; NY New York; NC North Carolina; ND North Dakota; ' +
  'MP Northern Mariana Islands; OH Ohio; OK Oklahoma; OR Oregon; PA Pennsylvania; PR Puerto Rico; ' +
  'RI Rhode Island; SC South Carolina; SD South Dakota; TN Tennessee; TX Texas; UT Utah; VT Vermont; ' +
  'VI Virgin Islands, U.S.; VA Virginia; WA Washington; WV West Virginia; WI Wisconsin; WY Wyoming';

/** The states, the federal district and four territories, by name. */
export const stateList = STATES.split('; ').map((entry) => ({
  name: entry.slice(3),
  state: entry.slice(0, 2),
}));

/** State names by code. */
export const statesObject: Readonly<Record<string, string | undefined>> = Object.fromEntries(
  stateList.map(({ name, state }) => [state, name]),
);

export const getStateName = (code: string | null | undefined) =>
  stateList.find(({ state }) => state === code)?.name;

const COUNTRIES =
  'AD AE AF AG AI AL AM AO AQ AR AS AT AU AW AX AZ BA BB BD BE BF BG BH BI BJ BL BM BN BO BQ BR BS BT BV BW BY ' +
  'BZ CA CC CD CF CG CH CI CK CL CM CN CO CR CU CV CW CX CY CZ DE DJ DK DM DO DZ EC EE EG EH ER ES ET FI FJ FK ' +
  'FM FO FR GA GB GD GE GF GG GH GI GL GM GN GP GQ GR GS GT GU GW GY HK HM HN HR HT HU ID IE IL IM IN IO IQ IR ' +
  'IS IT JE JM JO JP KE KG KH KI KM KN KP KR KW KY KZ LA LB LC LI LK LR LS LT LU LV LY MA MC MD ME MF MG MH MK ' +
  'ML MM MN MO MP MQ MR MS MT MU MV MW MX MY MZ NA NC NE NF NG NI NL NO NP NR NU NZ OM PA PE PF PG PH PK PL PM ' +
  'PN PR PS PT PW PY QA RE RO RS RU RW SA SB SC SD SE SG SH SI SJ SK SL SM SN SO SR SS ST SV SX SY SZ TC TD TF ' +
  'TG TH TJ TK TL TM TN TO TR TT TV TW TZ UA UG UM US UY UZ VA VC VE VG VI VN VU WF WS YE YT ZA ZM ZW';

const countryNames = new Intl.DisplayNames('en', { type: 'region' });

/** Every country with its two-letter code and English name, by name. */
export const countryList = COUNTRIES.split(' ')
  .map((country) => ({ country, name: countryNames.of(country)! }))
  .sort((a, b) => a.name.localeCompare(b.name, 'en'));

export const getCountryName = (code: string | null | undefined) =>
  countryList.find(({ country }) => country === code)?.name;
