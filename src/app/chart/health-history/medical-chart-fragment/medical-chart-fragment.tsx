/*
 * Shows one list of a patient's health history and lets it be edited, with suggestions from the
 * practice's form. A loaded document enters through showHistory, which fills both the selection
 * and the copy it is compared with. Each edit passes through _edit, which respects the lock and
 * registers the unsaved entry. Saving goes from _save, through a confirmation for providers, to
 * onNext, which merges the changes into the stored list and leaves edit mode. The
 * HealthHistoryLoader mixin is the counterpart for loading and for the saveHistory action.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  ContainerView,
  Link,
  LoadingSpinner,
  NavigationButtons,
  TextField,
} from '@/app/kit';
import {
  componentFactory,
  Entries,
  type Handler,
  type ResolveContext,
  type StyleValue,
  type Values,
} from '@/framework';
import type { TermKey } from '@/language';
import { type HealthDocument, type ID, isProviderUser, type User } from '@/store';
import { capitalize } from '@/utils';
import { carryChanges } from '../../document/carry-changes';
import { HealthHistoryLoader } from '../health-history-loader';
import { compareLists, describeGap, describeLastUpdate, NO_ITEMS, readHealthList } from '../health-list';
import { includesItem, type ListItem, labelOf } from '../selectable-items-list/items';
import { SelectableItemsList } from '../selectable-items-list/selectable-items-list';
import { medicalChartFragmentStyles } from './medical-chart-fragment-styles';

export interface MedicalChartFragmentProps {
  /** By default the current visit's patient. */
  user?: User;
  readOnly?: boolean;
  /** The mode at first. Then the fragment keeps its own. */
  editMode?: boolean;
  /** The list's name in the health history, such as "medications". */
  dataKey: string;
  itemName: string;
  itemNamePlural: string;
  /** The list's name in the header of an empty one. */
  itemNameEmpty?: string;
  /** The input's caption. */
  itemMedicalDescription?: TermKey;
  /** "account" on the pages where patients edit their own data. */
  currentFlow?: string;
  saveButtonCaption?: string;
  buttonsContainerDirection?: 'vertical' | 'horizontal';
  buttonsContainerStyle?: StyleValue;
  saveButtonStyle?: StyleValue;
  cancelButtonStyle?: StyleValue;
  onEditModeChange?: Handler<[editMode: boolean]>;
  /** After a save that wrote something. */
  onUpdate?: Handler;
  /** After every save. */
  onNext?: Handler;
  onBack?: Handler;
}

interface MedicalChartState {
  /**
   * The suggestions that the current practice's form offers for this list. Empty until that form
   * is in the store.
   */
  availableItems: readonly ListItem[];
  isProvider: boolean;
  currentPracticeID: ID | null | undefined;
  editMode: boolean;
  /** During a save the list can be read, but not changed. */
  isLocked: boolean;
  isFullListShown: boolean;
  newItem: string;
  selectedItems: readonly ListItem[];
  /** As last loaded or saved. */
  prevItems: readonly ListItem[];
}

/**
 * The state before any document has arrived. Selection and previous items are both empty, so
 * nothing counts as changed.
 */
const UNLOADED = { newItem: '', selectedItems: [], prevItems: [] } as const;

/** Shows and edits one list of a patient's health history, such as the allergies. */
export const MedicalChartFragment = componentFactory(
  'MedicalChartFragment',
  ({ Parent }) =>
    class MedicalChartFragment extends Parent<MedicalChartFragmentProps, MedicalChartState> {
      static override styleSheet = medicalChartFragmentStyles;
      static override defaultProps: Partial<MedicalChartFragmentProps> = {
        readOnly: true,
        buttonsContainerDirection: 'vertical',
      };

      /** Makes the navigation ask before a changed list is left, as it does for a form. */
      declare _entries: Entries;
      /**
       * One object for the component's whole life, since note and forget are both given it. It
       * reads the state when asked, so it covers the typed text as well as the list.
       */
      readonly _entry = { value: () => [this.getState('newItem'), this.getState('selectedItems')] };

      /**
       * The field is only declared above, which emits no initializer, so nothing can reset what is
       * assigned here. It is ended again on unmounting.
       */
      override construct() {
        super.construct();
        this._entries = new Entries(this);
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._entries.end();
      }

      /**
       * Mixes what the component keeps itself with what is derived from the store. The first two
       * parts name defaults for its own state, so a store update does not undo an edit. The rest,
       * such as user and healthRecord, is worked out anew from the context.
       */
      override resolveState(context: ResolveContext<MedicalChartFragmentProps>): Values {
        const { state, selectors, props } = context;
        // A user given by the owner wins over the visit's patient, and the health record below is
        // looked up for the same person.
        const user = props.user ?? selectors.getCurrentVisitPatient(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ ...UNLOADED, isFullListShown: false, isLocked: false }),
          ...this.getState({ editMode: props.editMode ?? false }),
          user,
          healthRecord: selectors.getUserHealthRecord(state, user),
          availableItems: selectors.getCurrentPracticeHealthRecordFormOption(
            state,
            props.dataKey,
          ) as ListItem[],
          isProvider: isProviderUser(selectors.getCurrentUser(state)),
          currentPracticeID: selectors.getCurrentPracticeID(state),
        });
      }

      /**
       * Enters the initial mode by the same path as later changes, so the owner is told of it and
       * a fragment that opens in edit mode also loads its suggestions.
       */
      override componentMounted() {
        super.componentMounted();
        this._enterMode(this.getState('editMode', false));
      }

      isEditing(): boolean {
        return this.getState('editMode', false);
      }

      /**
       * Replaces the selection and the comparison copy together. If only one were set, the
       * difference would look like an edit by the user. Text typed so far is dropped, and the
       * unsaved entry is forgotten with it.
       */
      showHistory(document: HealthDocument | null | undefined): void {
        const items = readHealthList(document, this.props.dataKey);
        this._entries.forget(this._entry);
        this.setState({ newItem: '', selectedItems: items, prevItems: items });
      }

      /**
       * The single place where the mode changes. It closes the suggestions and reports the mode to
       * the owner, and on entering edit mode it loads the practice's form if there is anything to
       * gain.
       */
      _enterMode(editMode: boolean): void {
        this.setState({ editMode, isFullListShown: false });
        this.callProvidedCallback('onEditModeChange', [editMode]);
        const { availableItems, currentPracticeID } = this.getState();
        // Nothing is loaded for reading, when suggestions are there already, or when no practice
        // is known.
        if (!editMode || availableItems.length > 0 || !currentPracticeID) return;
        // The failure is shown, and entries can still be typed.
        this.runDataAction('loadHealthRecordForm', currentPracticeID).catch(() => undefined);
      }

      /**
       * Run by name from _enterMode. The answer goes to the store and not into the state, and
       * resolveState then picks availableItems out of it.
       */
      async loadHealthRecordFormAction(practiceID: ID): Promise<void> {
        const answer = await this.rarezeAPI('getPracticeCurrentHealthRecordForm', { practiceID });
        await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
      }

      // ---------------------------------------------------------------- editing

      lock(isLocked: boolean): void {
        this.setState({ isLocked });
      }

      /**
       * All changes by the user come through here. While a save is running they are dropped
       * without a message, so the list cannot drift away from what is being written. The entry is
       * noted before the state is set, when its value still is the one before the change.
       */
      _edit(changes: Partial<Pick<MedicalChartState, 'newItem' | 'selectedItems'>>): void {
        if (this.getState('isLocked')) return;
        this._entries.note(this._entry);
        this.setState(changes);
      }

      /**
       * Adds the typed text without its outer spaces. Text of spaces alone adds nothing.
       */
      createItem(): false {
        const text = this.getState('newItem', '').trim();
        if (text) {
          this.addItem(text);
          // A phone's keyboard covers the list. At a desk, the next entry is typed at once.
          if (this.isMobileView) this.getReference<{ blur(): void }>('inputField')?.blur();
        }
        return false;
      }

      /** False tells the list that the selection is kept here. */
      addItem(text: string): false {
        // The comparison is exact, unlike the one for suggestions in removeItem: with "Latex" in
        // the list, "Latex" changes nothing, while "latex" is added as an entry of its own. New
        // entries go to the front.
        const { selectedItems } = this.getState();
        const isNew = !selectedItems.some((item) => labelOf(item) === text);
        if (isNew) this._edit({ selectedItems: [text, ...selectedItems], newItem: '' });
        return false;
      }

      removeItem(text: string): false {
        const { selectedItems } = this.getState();
        // The text may be that of a suggestion, which matches an entry in any letter case.
        const isListed = selectedItems.some((item) => labelOf(item) === text);
        // An exact match removes just that label. With "Latex" and "latex" listed, removing
        // "Latex" keeps "latex". Removing "LATEX", which is not listed as such, takes both away.
        const stays = (item: ListItem) => (isListed ? labelOf(item) !== text : !includesItem([text], item));
        this._edit({ selectedItems: selectedItems.filter(stays), newItem: '' });
        return false;
      }

      toggleSuggestions(): void {
        this.setState({ isFullListShown: !this.getState('isFullListShown') });
      }

      onItemChange(text: unknown): void {
        this._edit({ newItem: String(text ?? '') });
      }

      onEdit(): void {
        this._enterMode(true);
      }

      /**
       * With onBack, leaving is up to the owner, so selection and mode stay as they are here.
       * Without it, the list returns to what was last loaded or saved, and the fragment goes back
       * to reading.
       */
      onCancel(): unknown {
        // The navigation asks before the changes are lost.
        if (this.props.onBack) return this.callProvidedCallback('onBack');
        this._entries.forget(this._entry);
        this.setState({ selectedItems: this.getState('prevItems', []) });
        this._enterMode(false);
        return undefined;
      }

      // ---------------------------------------------------------------- saving

      /** A line for each entry that was added or removed. */
      compare(): ReactNode[] {
        // Besides the lines to show, the result tells whether there is anything to save: an empty
        // array means no change. The sign is part of the key, so an added and a removed entry of
        // the same text would not collide.
        const { prevItems, selectedItems } = this.getState();
        const { added, removed } = compareLists(prevItems, selectedItems);
        const line = (sign: string, style: string) => (text: string) => (
          <AdvancedText key={sign + text} numberOfLines={1} style={this.style(style)}>
            {sign + capitalize(text)}
          </AdvancedText>
        );
        return [...added.map(line('+', 'added')), ...removed.map(line('-', 'removed'))];
      }

      /**
       * The order matters: the typed entry has to be in the selection before the lists are
       * compared, in confirmSave or in onNext. Both read the state again, so they see the
       * addition.
       */
      _save(): unknown {
        // An entry that was typed but not added with its icon is saved, too.
        this.createItem();
        return this.getState('isProvider') ? this.confirmSave() : this.onNext();
      }

      confirmSave(): unknown {
        const changes = this.compare();
        // Without changes there is nothing to confirm, but onNext still has to run to leave edit
        // mode and call the owner.
        if (changes.length === 0) return this.onNext();
        // Taken before the modal opens and asked on confirmation. If another patient is shown by
        // then, or there is no such check, nothing is saved, since onNext would read that other
        // patient's state.
        const isSamePerson = this._isSamePerson;
        return this.showConfirmModal({
          title: this.langTerm('save_list_item', { itemName: this.props.itemNamePlural }),
          message: (
            <ContainerView>
              <AdvancedText style={this.style('question')}>
                {this.langTerm('you_want_save_changes')}
              </AdvancedText>
              {changes}
            </ContainerView>
          ),
          defaultAction: 'yes',
          onConfirm: () => void (isSamePerson?.() && this.onNext()),
        });
      }

      /**
       * Saves the differences, if there are any, and then leaves edit mode. An unchanged list
       * skips the service and onUpdate, but still reaches the onNext callback.
       */
      async onNext(): Promise<unknown> {
        // Read once before waiting, so the merge below works on the lists and the record as they
        // were when the save began, whatever the state holds later.
        const { prevItems, selectedItems, healthRecord } = this.getState();
        const { dataKey } = this.props;
        const isSamePerson = this._isSamePerson;
        let items = selectedItems;
        if (this.compare().length > 0) {
          // Gets the document as stored at the time of writing, which may differ from the one
          // loaded here. If Penicillin was loaded, the user replaced it with Sulfa, and somebody
          // else has added Latex, the stored Latex and Penicillin become Sulfa and Latex.
          const change = (document: HealthDocument) => {
            // Assigned to the outer variable, so that after the save the screen shows the merged
            // list and not just the user's selection.
            items = carryChanges(prevItems, selectedItems, readHealthList(document, dataKey), labelOf);
            // An emptied list is stored as the explicit answer that there are none. A bare empty
            // array is read differently, as a list whose entries are still missing.
            return { phh: { [dataKey]: items.length > 0 ? items : [NO_ITEMS] } };
          };
          try {
            await this._entries.save(() => this.runTransitionAction('saveHistory', healthRecord, change));
          } catch {
            // After a failure the selection, the comparison copy and edit mode stay as they are,
            // so the user can save again. Neither callback is called.
            return undefined;
          }
          // Called before the check of the person, because the data was written even if another
          // patient is shown by now.
          this.callProvidedCallback('onUpdate');
        }
        // From here on the state is changed. Without this check, one patient's list could appear
        // under the name of another.
        if (!isSamePerson?.()) return undefined;
        this._entries.forget(this._entry);
        this.setState({ selectedItems: items, prevItems: items });
        this._enterMode(false);
        return this.callProvidedCallback('onNext');
      }

      // ---------------------------------------------------------------- drawing

      _getInputCaption(): string {
        const { itemMedicalDescription, itemName, itemNameEmpty, itemNamePlural } = this.props;
        // A caption made for the list wins over both general ones. Those differ by view: a phone
        // names one item, a desktop the whole list.
        if (itemMedicalDescription) return this.langTerm(itemMedicalDescription);
        return this.isMobileView
          ? this.langTerm('type_insert_x_here', { itemName })
          : this.langTerm('please_list_any_known_x', { itemName: itemNameEmpty ?? itemNamePlural });
      }

      _renderInput(): ReactNode {
        const { newItem, isFullListShown, isLocked } = this.getState();
        // Gives one of four term keys, such as show_suggestions on a phone or hide_list at a desk.
        // The const assertion keeps the literal type, so that the key can be checked.
        const toggle =
          `${isFullListShown ? 'hide' : 'show'}_${this.isMobileView ? 'suggestions' : 'list'}` as const;
        return (
          <>
            <TextField
              ref={this.captureReference('inputField')}
              field="newItem"
              testID="listInput"
              caption={this._getInputCaption()}
              // Autocorrection could turn one drug's name into another's.
              autoCorrect={false}
              noOptional
              autoFill={false}
              canClear={false}
              value={newItem}
              disabled={isLocked}
              icon={newItem ? 'fal-fa-plus-circle' : undefined}
              iconTestID="addListItem"
              iconLabel={this.langTerm('add')}
              onIconPress={this.createItem}
              onChange={this.onItemChange}
              onSubmitEditing={this.createItem}
            />
            <Link
              testID="toggleSuggestions"
              caption={this.langTerm(toggle)}
              style={this.style('suggestionsLink')}
              onPress={this.toggleSuggestions}
            />
          </>
        );
      }

      _getHeaderTitle(isEditing: boolean): string | null {
        const { dataKey, itemName, itemNamePlural, itemNameEmpty } = this.props;
        const { selectedItems, healthRecord } = this.getState();
        const count = selectedItems.length;
        // An empty list can mean several things, such as not answered yet or answered without
        // details. That matters only to readers. During editing the plain count or "no known" is
        // shown.
        const gap = !isEditing && count === 0 && describeGap(healthRecord?.document, dataKey);
        if (gap) return gap;
        // A phone always gets a count, such as "0 ALLERGIES" or "1 ALLERGY". A desktop gets a
        // title only for an empty list, such as "No known allergies".
        if (this.isMobileView) return `${count} ${(count === 1 ? itemName : itemNamePlural).toUpperCase()}`;
        return count > 0
          ? null
          : `${this.langTerm('no_known')} ${(itemNameEmpty ?? itemNamePlural).toLowerCase()}`;
      }

      _renderButtons(isEditing: boolean): ReactNode {
        const { currentFlow, saveButtonCaption, buttonsContainerDirection, ...props } = this.props;
        const isAccount = currentFlow === 'account';
        // True while the saveHistory transition runs. It disables both buttons, so a save can be
        // neither repeated nor cancelled halfway.
        const isSaving = this.isWaiting('transition');
        // Used on phones only. At a desk the button reads "save", whatever caption the owner
        // gives.
        const caption = saveButtonCaption ?? this.langTerm(isAccount ? 'update' : 'next');
        return (
          <NavigationButtons
            vertical={buttonsContainerDirection === 'vertical'}
            style={props.buttonsContainerStyle}
          >
            {isEditing ? (
              <Button
                key="save"
                eventID="updateMedicalRecords"
                testID="saveChanges"
                theme="default"
                caption={this.isMobileView ? caption : this.langTerm('save')}
                style={props.saveButtonStyle}
                disabled={isSaving}
                waiting={isSaving}
                onPress={this._save}
              />
            ) : (
              <Button
                eventID="editMedicalRecord"
                testID="editMedicalRecord"
                caption={this.langTerm('edit')}
                onPress={this.onEdit}
              />
            )}
            {isEditing && (
              <Button
                type="link"
                eventID="cancelEditingMedicalRecords"
                testID="cancelChanges"
                caption={this.langTerm(isAccount ? 'cancel' : 'back')}
                style={props.cancelButtonStyle}
                disabled={isSaving}
                onPress={this.onCancel}
              />
            )}
          </NavigationButtons>
        );
      }

      renderHistory(): ReactNode {
        const { readOnly, dataKey } = this.props;
        const { editMode, isFullListShown, availableItems, selectedItems, healthRecord } = this.getState();
        // Being read-only outranks the mode: even with editMode set, there is then no input, no
        // selecting and no button.
        const isEditing = editMode && !readOnly;
        const lastUpdate = !isEditing && describeLastUpdate(healthRecord?.document, dataKey);
        return (
          <>
            {isEditing && this._renderInput()}
            {isFullListShown && this.isWaiting('data') ? (
              <LoadingSpinner size="large" containerStyle={this.style('spinner')} />
            ) : (
              <SelectableItemsList
                data={isFullListShown ? availableItems : selectedItems}
                selection={selectedItems}
                allowSelection={isEditing}
                itemIcon={isEditing ? undefined : 'fas-fa-circle'}
                defaultHeaderTitle={this._getHeaderTitle(isEditing)}
                onItemAdd={this.addItem}
                onItemRemove={this.removeItem}
              />
            )}
            {!readOnly && this._renderButtons(isEditing)}
            {lastUpdate && <AdvancedText style={this.style('lastUpdated')}>{lastUpdate}</AdvancedText>}
          </>
        );
      }
    },
  { mixins: [HealthHistoryLoader] },
);
