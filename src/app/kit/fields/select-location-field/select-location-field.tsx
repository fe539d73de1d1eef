/*
 * Narrows the select box field to one fixed choice: the options come from the store's state list,
 * shown by name and held by state. It supplies defaults and changes one drawing step, leaving the
 * rest to the parent.
 */
import type { ReactNode } from 'react';
import { componentFactory } from '@/framework';
import { stateList } from '@/store';
import { SelectBoxField } from '../select-box-field/select-box-field';

/** A state or territory of the United States; the value is its two letters. */
export const SelectLocationField = componentFactory(
  'SelectLocationField',
  ({ Parent }) =>
    class SelectLocationField extends Parent {
      static override defaultProps: object = {
        options: stateList,
        displayField: 'name',
        valueField: 'state',
      };

      /**
       * Takes no arguments of its own, so a subclass or caller can't turn clearing back on through
       * this method.
       */
      override renderSelectBoxTextField(): ReactNode {
        return super.renderSelectBoxTextField({ canClear: false });
      }
    },
  { parent: SelectBoxField },
);
export type SelectLocationField = InstanceType<typeof SelectLocationField>;
