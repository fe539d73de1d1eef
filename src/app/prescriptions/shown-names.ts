/*
 * Translates the English units, frequencies and kinds of prescriptions for display in Spanish.
 * `getShownUnit` strips the plural mark, has `getShownName` look the word up, and puts a Spanish
 * mark back on.
 */
import { getLocale } from '@/language';

/**
 * The keys must equal the stored texts to the letter, case and parentheses included. A text that
 * is not listed is shown as it is stored.
 */
const SPANISH: Readonly<Record<string, string>> = {
  Applicator: 'Aplicador',
  Blister: 'Blíster',
  Caplet: 'Tableta oblonga',
  Capsule: 'Cápsula',
  Each: 'Unidad',
  Film: 'Película',
  Gram: 'Gramo',
  Gum: 'Goma de mascar',
  Implant: 'Implante',
  Insert: 'Inserto',
  Kit: 'Juego',
  Lancet: 'Lanceta',
  Lozenge: 'Pastilla para chupar',
  Milliliter: 'Mililitro',
  Packet: 'Sobre',
  Pad: 'Almohadilla',
  Patch: 'Parche',
  'Pen Needle': 'Aguja para pluma',
  Ring: 'Anillo',
  Sponge: 'Esponja',
  Stick: 'Barra',
  Strip: 'Tira',
  Suppository: 'Supositorio',
  Swab: 'Hisopo',
  Tablet: 'Tableta',
  Troche: 'Trocisco',
  Unspecified: 'Unidad sin especificar',
  Wafer: 'Oblea',

  'As Directed': 'Según las indicaciones',
  '(prn) As needed': '(prn) Cuando sea necesario',
  '(qd) Every day': '(qd) Todos los días',
  '(qod) Every other day': '(qod) Un día sí y otro no',
  '(bid) Twice a day': '(bid) Dos veces al día',
  '(tid) Three times a day': '(tid) Tres veces al día',
  '(qid) Four times a day': '(qid) Cuatro veces al día',
  '(q4h) Every 4 hrs': '(q4h) Cada 4 horas',
  '(q6h) Every 6 hrs': '(q6h) Cada 6 horas',
  '(q8h) Every 8 hrs': '(q8h) Cada 8 horas',
  '(qhs) At bed time': '(qhs) Al acostarse',

  Supply: 'Suministro',
  Medication: 'Medicamento',
  Compound: 'Compuesto',
};

/** Prescriptions store units, frequencies and kinds in English for everyone. This is for the eye alone. */
export const getShownName = (stored: string): string =>
  (getLocale() === 'es_MX' ? SPANISH[stored] : undefined) ?? stored;

/** "Tableta(s)" for the service's "Tablet(s)". */
export function getShownUnit(stored: string | null | undefined): string {
  // The table holds units without "(s)", so the mark has to go before the lookup.
  const name = stored?.replace('(s)', '') ?? '';
  const shown = getShownName(name);
  // Nothing was translated, so the stored text is returned with its "(s)" intact, and a missing
  // unit as an empty text.
  if (shown === name) return stored ?? '';
  // Just the first word takes the ending, since it is the noun: "Pen Needle(s)" becomes "Aguja(s)
  // para pluma". After a consonant it is "(es)", as in "Unidad(es)".
  return shown.replace(/^\S+/, (noun) => noun + (/[aeiou]$/.test(noun) ? '(s)' : '(es)'));
}
