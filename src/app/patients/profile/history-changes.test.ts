/*
 * Pins down how two histories are compared, which differences call for an acknowledgement, and
 * when a history counts as empty. A row of the comparing table holds a title, the confirmed
 * history, the current one and the names expected to come out.
 */
import { expect, test } from 'vitest';
import { comparePhh, isHealthRecordEmpty, listChangesToConfirm } from './history-changes';

test.each([
  ['another order', { conditions: ['Asthma', 'Eczema'] }, { conditions: ['Eczema', 'Asthma'] }, []],
  [
    'other details of a record',
    { conditions: [{ label: 'Asthma', id: 1 }] },
    { conditions: [{ label: 'Asthma' }] },
    [],
  ],
  [
    'another label',
    { conditions: [{ label: 'Asthma' }] },
    { conditions: [{ label: 'Eczema' }] },
    ['conditions'],
  ],
  ['an added item', { conditions: [] }, { conditions: ['Asthma'] }, ['conditions']],
  ['"none" taken back', { conditions: ['none'] }, { conditions: [] }, ['conditions']],
  ['a list that has gone', { conditions: ['Asthma'] }, {}, ['conditions']],
  ['a list that nobody has seen yet', {}, { conditions: ['Asthma'] }, ['conditions']],
  ['body metrics', { vitals: { weight: 1 }, procedures: ['a'] }, { vitals: { weight: 2 } }, ['procedures']],
])('comparing histories: %s', (_, confirmed, current, changed) => {
  expect(comparePhh(confirmed, current)).toEqual(changed);
});

test('only allergies and conditions have to be acknowledged, and none that are seen for the first time', () => {
  // All three lists gain an item, but medications need no acknowledgement. The result follows the
  // key order of the confirmed history, which is why conditions come first although phh starts
  // with the allergies.
  const confirmed_phh = { conditions: [], medications: [], allergies_general: [] };
  const phh = { allergies_general: ['Latex'], medications: ['Albuterol'], conditions: ['Asthma'] };
  expect(listChangesToConfirm({ confirmed_phh, phh })).toEqual(['conditions', 'allergies_general']);
  // Without confirmed_phh the history is compared with itself.
  expect(listChangesToConfirm({ phh })).toEqual([]);
});

// Body metrics alone leave a history empty, while "none" is an item, and so an answer.
test.each([
  [undefined, true],
  [{ vitals: { weight: 70 }, conditions: [] }, true],
  [{ conditions: ['none'] }, false],
])('the history %j is empty: %s', (phh, isEmpty) => {
  expect(isHealthRecordEmpty({ phh })).toBe(isEmpty);
});
