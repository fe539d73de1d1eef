/*
 * Pins the formatter's whole chain of replacements by pairs of a directory name and its readable
 * form, since a change to one step can easily disturb another.
 */
import { expect, test } from 'vitest';
import { pharmacyNameFormatter } from './pharmacy-name';

// Some pairs mark limits: 'GreenLeaf' keeps its inner capital only as the first long word, '24
// HOUR PHARMACY #7' keeps both numbers because one begins the name, and '10/20' loses its slash to
// become 1020.
test.each([
  ['CVS/PHARMACY #1234', 'CVS/Pharmacy (1234)'],
  ['RITE AID-1234', 'Rite Aid @ 1234'],
  ['WAL-MART PHARMACY 10-1234', 'Walmart Pharmacy (10-1234)'],
  ['CMTY HLTH CNTR PHARM #2', 'Community Health Center Pharmacy (2)'],
  ['GreenLeafPharmacy', 'GreenLeaf Pharmacy'],
  ['Corner GreenLeaf', 'Corner Greenleaf'],
  ['HILLSIDE PHARMACY #0452 (DO NOT USE)', 'Hillside Pharmacy (0452)'],
  ['HILLSIDE - DO NOT USE - PHARMACY', 'Hillside Pharmacy'],
  ['24 HOUR PHARMACY', '24 Hour Pharmacy'],
  ['24 HOUR PHARMACY #7', '24 Hour Pharmacy #7'],
  ['MEM HOSP OUTPT PHARM', 'Memorial Hospital Outpt Pharmacy'],
  ['MAIN ST PHARMACY AT 5TH AVE', 'Main St Pharmacy @ 5th Ave'],
  ['NORTH CO. DRUG', 'North Co. Drug'],
  ['OAK DRUG CO. #7', 'Oak Drug Co (7)'],
  ['ELM PHARMACY 12 N MAIN', 'Elm Pharmacy N Main (12)'],
  ['ELM PHARMACY 12 SUITE 3', 'Elm Pharmacy Suite 3 (12)'],
  ['PHARMACY 10/20 RD', 'Pharmacy Rd (1020)'],
  ["FAMILY'S DRUG", "Family's Drug"],
  ['CORNER OF OF MAIN PHARMACY', 'Corner of Main Pharmacy'],
  ['oak drug- southw blvd', 'Oak Drug - SW Blvd'],
  ['', ''],
])('%s reads %s', (name, readable) => {
  expect(pharmacyNameFormatter(name)).toBe(readable);
});
