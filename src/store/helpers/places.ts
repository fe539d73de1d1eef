/**
 * Keeps the names of US states and of countries as packed text and unpacks each text once, when
 * the module loads. An entry is a two-letter code, one space and a name, and "; " stands between
 * entries; so slice(0, 2) gives the code and slice(3) the name: "VI Virgin Islands, U.S." becomes
 * VI and "Virgin Islands, U.S.". The pieces joined by + must therefore end in "; " except the
 * last, or two entries would run together. Lists and lookups share the unpacked entries, and the
 * order in the text is the order of the list.
 */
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

/**
 * Compares the code exactly as written: "GA" gives "Georgia", while "ga", an unknown code, null
 * and undefined give undefined, so a caller needs its own fallback text. The codes here are a set
 * apart from the country codes below. The same two letters can stand for different places, as CA
 * is California here and Canada there, so the caller must know which kind of code it holds before
 * it picks a lookup. The search walks the list from the start, which is cheap for a list this
 * short.
 */
export const getStateName = (code: string | null | undefined) =>
  stateList.find(({ state }) => state === code)?.name;

// Written out: to ask the browser for the names takes a good part of the start.
const COUNTRIES =
  'AF Afghanistan; AX Åland Islands; AL Albania; DZ Algeria; AS American Samoa; AD Andorra; AO Angola; ' +
  'AI Anguilla; AQ Antarctica; AG Antigua & Barbuda; AR Argentina; AM Armenia; AW Aruba; AU Australia; ' +
  'AT Austria; AZ Azerbaijan; BS Bahamas; BH Bahrain; BD Bangladesh; BB Barbados; BY Belarus; BE Belgium; ' +
  'BZ Belize; BJ Benin; BM Bermuda; BT Bhutan; BO Bolivia; BA Bosnia & Herzegovina; BW Botswana; ' +
  'BV Bouvet Island; BR Brazil; IO British Indian Ocean Territory; VG British Virgin Islands; BN Brunei; ' +
  'BG Bulgaria; BF Burkina Faso; BI Burundi; KH Cambodia; CM Cameroon; CA Canada; CV Cape Verde; ' +
  'BQ Caribbean Netherlands; KY Cayman Islands; CF Central African Republic; TD Chad; CL Chile; CN China; ' +
  'CX Christmas Island; CC Cocos (Keeling) Islands; CO Colombia; KM Comoros; CG Congo - Brazzaville; ' +
  'CD Congo - Kinshasa; CK Cook Islands; CR Costa Rica; CI Côte d’Ivoire; HR Croatia; CU Cuba; CW Curaçao; ' +
  'CY Cyprus; CZ Czechia; DK Denmark; DJ Djibouti; DM Dominica; DO Dominican Republic; EC Ecuador; ' +
  'EG Egypt; SV El Salvador; GQ Equatorial Guinea; ER Eritrea; EE Estonia; SZ Eswatini; ET Ethiopia; ' +
  'FK Falkland Islands (Islas Malvinas); FO Faroe Islands; FJ Fiji; FI Finland; FR France; ' +
  'GF French Guiana; PF French Polynesia; TF French Southern Territories; GA Gabon; GM Gambia; GE Georgia; ' +
  'DE Germany; GH Ghana; GI Gibraltar; GR Greece; GL Greenland; GD Grenada; GP Guadeloupe; GU Guam; ' +
  'GT Guatemala; GG Guernsey; GN Guinea; GW Guinea-Bissau; GY Guyana; HT Haiti; ' +
  'HM Heard & McDonald Islands; HN Honduras; HK Hong Kong; HU Hungary; IS Iceland; IN India; ID Indonesia; ' +
  'IR Iran; IQ Iraq; IE Ireland; IM Isle of Man; IL Israel; IT Italy; JM Jamaica; JP Japan; JE Jersey; ' +
  'JO Jordan; KZ Kazakhstan; KE Kenya; KI Kiribati; KW Kuwait; KG Kyrgyzstan; LA Laos; LV Latvia; ' +
  'LB Lebanon; LS Lesotho; LR Liberia; LY Libya; LI Liechtenstein; LT Lithuania; LU Luxembourg; MO Macao; ' +
  'MG Madagascar; MW Malawi; MY Malaysia; MV Maldives; ML Mali; MT Malta; MH Marshall Islands; ' +
  'MQ Martinique; MR Mauritania; MU Mauritius; YT Mayotte; MX Mexico; FM Micronesia; MD Moldova; ' +
  'MC Monaco; MN Mongolia; ME Montenegro; MS Montserrat; MA Morocco; MZ Mozambique; MM Myanmar (Burma); ' +
  'NA Namibia; NR Nauru; NP Nepal; NL Netherlands; NC New Caledonia; NZ New Zealand; NI Nicaragua; ' +
  'NE Niger; NG Nigeria; NU Niue; NF Norfolk Island; KP North Korea; MK North Macedonia; ' +
  'MP Northern Mariana Islands; NO Norway; OM Oman; PK Pakistan; PW Palau; PS Palestine; PA Panama; ' +
  'PG Papua New Guinea; PY Paraguay; PE Peru; PH Philippines; PN Pitcairn Islands; PL Poland; PT Portugal; ' +
  'PR Puerto Rico; QA Qatar; RE Réunion; RO Romania; RU Russia; RW Rwanda; WS Samoa; SM San Marino; ' +
  'ST São Tomé & Príncipe; SA Saudi Arabia; SN Senegal; RS Serbia; SC Seychelles; SL Sierra Leone; ' +
  'SG Singapore; SX Sint Maarten; SK Slovakia; SI Slovenia; SB Solomon Islands; SO Somalia; ' +
  'ZA South Africa; GS South Georgia & South Sandwich Islands; KR South Korea; SS South Sudan; ES Spain; ' +
  'LK Sri Lanka; BL St. Barthélemy; SH St. Helena; KN St. Kitts & Nevis; LC St. Lucia; MF St. Martin; ' +
  'PM St. Pierre & Miquelon; VC St. Vincent & Grenadines; SD Sudan; SR Suriname; SJ Svalbard & Jan Mayen; ' +
  'SE Sweden; CH Switzerland; SY Syria; TW Taiwan; TJ Tajikistan; TZ Tanzania; TH Thailand; ' +
  'TL Timor-Leste; TG Togo; TK Tokelau; TO Tonga; TT Trinidad & Tobago; TN Tunisia; TR Türkiye; ' +
  'TM Turkmenistan; TC Turks & Caicos Islands; TV Tuvalu; UM U.S. Outlying Islands; ' +
  'VI U.S. Virgin Islands; UG Uganda; UA Ukraine; AE United Arab Emirates; GB United Kingdom; ' +
  'US United States; UY Uruguay; UZ Uzbekistan; VU Vanuatu; VA Vatican City; VE Venezuela; VN Vietnam; ' +
  'WF Wallis & Futuna; EH Western Sahara; YE Yemen; ZM Zambia; ZW Zimbabwe';

/** Every country with its two-letter code and English name, by name. */
export const countryList = COUNTRIES.split('; ').map((entry) => ({
  country: entry.slice(0, 2),
  name: entry.slice(3),
}));

/**
 * Works as the lookup for states does, but over the country entries, whose code sits under
 * `country` instead of `state`. The match is exact, so "DE" gives "Germany" and "de" gives
 * undefined, as do null and undefined. Some territories are in both lists, and their wording can
 * differ: VI is "U.S. Virgin Islands" here and "Virgin Islands, U.S." among the states. Text made
 * with one list should for that reason not be searched for in the other; compare the codes.
 */
export const getCountryName = (code: string | null | undefined) =>
  countryList.find(({ country }) => country === code)?.name;
