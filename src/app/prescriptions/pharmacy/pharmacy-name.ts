/** The directory's abbreviations. Where two keys fit at one place, the earlier wins. */
const EXPANSIONS = {
  co: 'Co.',
  hos: 'Hospital',
  hosp: 'Hospital',
  hsptl: 'Hospital',
  hspt: 'Hospital',
  staffonly: 'Staff Only',
  ctryside: 'Countryside',
  southw: 'sw',
  pharm: 'Pharmacy',
  'a-1': 'A1',
  'community a walgreens': 'Community, A Walgreens',
  'community,a walgreens': 'Community, A Walgreens',
  'community walgreens': 'Community, A Walgreens',
  cmty: 'Community',
  comm: 'Community',
  hlth: 'Health',
  centr: 'Center',
  cntr: 'Center',
  mem: 'Memorial',
  ftlauderdale: 'Fort Lauderdale',
  cor: 'Corner of',
  walgreen: 'Walgreens',
  'wal-mart': 'Walmart',
  'well care': 'WellCare',
  '2ndav': '2nd Ave',
};

/** Spellings that title case gets wrong. */
const FIX_UPS = {
  of: 'of',
  alliancerx: 'AllianceRX',
  'community, walgreens': 'Community, A Walgreens',
  "'s": "'s",
  aids: 'AIDs',
  familymeds: 'FamilyMeds',
  fedex: 'FedEx',
  'corner of of': 'Corner of',
  'wellcare pharmacy': 'WellCare Pharmacy',
  'u save it': 'U-Save-It',
  'u save': 'U-Save',
  blvd: 'Blvd',
  rd: 'Rd',
};

const ACRONYM = /^([A-Z]{2}|CVS|3D|UMD|CHE|POB|OSU)$/;
const STORE_NUMBER = /(?:#\s*|\s*)\d[\d/\\-]*(?:\s|\b)/;

/** Replaces the table's keys where they stand as whole words, in any case. The keys hold no pattern characters. */
function replacer(table: Record<string, string>) {
  const keys = Object.keys(table).map((key) => `${/^\w/.test(key) ? '\\b' : ''}${key}\\b`);
  const pattern = new RegExp(keys.join('|'), 'gi');
  return (text: string) => text.replace(pattern, (key) => table[key.toLowerCase()]!);
}

const expand = replacer(EXPANSIONS);
const fixUp = replacer(FIX_UPS);

/** Acronyms keep their case, and so does the first long word when it is a brand such as "GreenLeaf". */
function toTitleCase(text: string): string {
  const firstLongWord = text.search(/\w{4,}/);
  return text.replace(/\w+|\W+/g, (run, index) => {
    const isKept = ACRONYM.test(run) || (index === firstLongWord && /[a-z][A-Z]/.test(run));
    return isKept ? run : run.toLowerCase().replace(/^\w/, (letter) => letter.toUpperCase());
  });
}

/** A number that begins the name is part of it, and Rite Aid's stands for the address. */
function takeStoreNumber(text: string): [rest: string, storeNumber?: string] {
  const found = STORE_NUMBER.exec(text);
  if (!found || found.index === 0 || /rite\s+aid/i.test(text)) return [text];
  return [text.replace(STORE_NUMBER, ' '), found[0].replace(/[^\d-]/g, '').replace(/^-+|-+$/g, '')];
}

const capitaliseInitials = (text: string) =>
  text.replace(/\b[^\W\daeiouy]{2,4}\b/gi, (word) => (/^st$/i.test(word) ? 'St' : word.toUpperCase()));

const mendSpacing = (text: string) =>
  text
    .replace(/\s*@\s*/g, ' @ ')
    .replace(/\sat\s/gi, ' @ ')
    .replace(/\sco\.+\s/gi, ' Co. ')
    .replace(/(\S)-(?=\s)/g, '$1 -')
    .replace(/(\s)-(?=\S)/g, '$1- ');

/** A directory's name made readable: "CMTY HLTH CNTR PHARM #2" is "Community Health Center Pharmacy (2)". */
export function pharmacyNameFormatter(name: string): string {
  const spelt = expand(name)
    .replace(/rite\s+aid[\s-]+/gi, 'RITE AID @ ')
    .replace(/([a-z])(?=Pharmacy)/g, '$1 ');
  const [rest, storeNumber] = takeStoreNumber(toTitleCase(spelt).replace(/\W+do\s+not\s+use\W+/gi, ' '));
  const trimmed = rest.replace(/^\W+|[^\w)]+$/g, '').replace(/\s+/g, ' ');
  const readable = mendSpacing(fixUp(capitaliseInitials(trimmed)));
  return storeNumber ? `${readable} (${storeNumber})` : readable;
}
