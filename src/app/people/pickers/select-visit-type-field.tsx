/*
 * Lists a practice's visit types a page at a time and, once text is typed, narrows them by name on
 * this side. Both ways load through getVisitTypesAction; a search calls it until everything is
 * read and then cuts the wanted page from the matches. Focus clears the search term before the
 * list opens, so the name of the current choice doesn't narrow it.
 */
import type { ReactNode } from 'react';
import { componentFactory } from '@/framework';
import { keyboard } from '@/platform';
import type { ID, VisitType } from '@/store';
import { toNumber } from '@/utils';
import { Picker } from './picker';
import type { PageRequest, PickedRecord, PickerPage } from './picker-types';

export interface SelectVisitTypeFieldProps {
  practiceID?: ID | null;
  /** Lists only the visit types that are open to this patient. */
  patientID?: ID | null;
  /**
   * A custom row takes the press itself and reports it through onSelectVisitType, which leads to
   * the usual choice.
   */
  renderVisitTypeRow?(row: {
    visitType: VisitType;
    index: number;
    onSelectVisitType(choice: { visitType: VisitType }): void;
  }): ReactNode;
}

/** Milliseconds from the last keystroke to the search. */
const SEARCH_PAUSE = 500;

/** Picks one of a practice's visit types. Its value is the visit type's record. */
export const SelectVisitTypeField = componentFactory(
  'SelectVisitTypeField',
  ({ Parent }) =>
    class SelectVisitTypeField extends Parent<SelectVisitTypeFieldProps> {
      static override defaultProps: object = { responsive: true, testID: 'select-visit-type-text-field' };

      /**
       * Visit types are named by their name field; no record, or one without a name, gives an
       * empty text.
       */
      override getRecordName(record: PickedRecord | undefined): string {
        return record?.name ?? '';
      }

      override getSearchPause(): number {
        return SEARCH_PAUSE;
      }

      override canClearText(): boolean {
        return !this.isMobileView;
      }

      /** The service can't search visit types, so a search reads every page and narrows them here. */
      override async fetchPage({ search, offset, limit }: PageRequest): Promise<PickerPage> {
        if (!search) return this.getVisitTypesAction(offset, limit);
        const all: VisitType[] = [];
        let page: PickerPage<VisitType>;
        // The number gathered so far is the next offset. With 3 visit types and a limit of 2 it
        // asks at 0 and at 2, then stops because 3 is not below 3. An empty page also ends the
        // loop, which would otherwise run forever if the total promised more than comes.
        do {
          page = await this.getVisitTypesAction(all.length, limit);
          all.push(...page.items);
        } while (page.items.length > 0 && all.length < page.totalInSet);
        // Case is ignored on both sides, and a visit type without a name matches nothing.
        const found = all.filter(({ name }) => name?.toLowerCase().includes(search.toLowerCase()));
        const items = found.slice(offset, offset + limit);
        // The picker pages through the matches, so totalInSet counts those, while total counts
        // everything read.
        return { items, total: all.length, totalInSet: found.length };
      }

      async getVisitTypesAction(offset: number, limit: number): Promise<PickerPage<VisitType>> {
        const { practiceID, patientID } = this.props;
        const answer = await this.rarezeAPI('getVisitTypes', {
          offset,
          limit,
          practiceID,
          userID: patientID,
        });
        const items = answer?.data.visit_types ?? [];
        return {
          items,
          total: toNumber(answer?.meta.total_visit_types),
          totalInSet: answer?.meta.total_in_set ?? items.length,
        };
      }

      /** Most people only pick: the list opens whole and without the on-screen keyboard, which a second tap brings. */
      override onTextFocus(event?: unknown): false {
        // Only for a closed list: focus on an open one neither resets the search nor sends the
        // keyboard away.
        if (!this.state.popupVisible) {
          this.setState({ searchTerm: '' });
          if (this.isMobilePlatform) this.delay(this._dismissKeyboard, 0, 'dismissKeyboard');
        }
        return super.onTextFocus(event);
      }

      /**
       * The order matters: dismissing the keyboard can make the field lose focus and so start the
       * delayed hiding, which is then cancelled to keep the list open.
       */
      _dismissKeyboard(): void {
        keyboard.dismiss();
        this.clearDelay('hide');
      }

      /**
       * Adapts the object that a custom row passes to the picker's choice, which here gets no
       * event.
       */
      onSelectVisitType({ visitType }: { visitType: VisitType }): void {
        this.chooseRecord(undefined, visitType);
      }

      override renderRecord(visitType: VisitType, index: number): ReactNode {
        const { renderVisitTypeRow } = this.props;
        return renderVisitTypeRow
          ? renderVisitTypeRow({ visitType, index, onSelectVisitType: this.onSelectVisitType })
          : this.getRecordName(visitType);
      }

      override getMenuProps() {
        return { ...super.getMenuProps(), testID: 'select-visit-type-popup' };
      }
    },
  { parent: Picker },
);
export type SelectVisitTypeField = InstanceType<typeof SelectVisitTypeField>;
