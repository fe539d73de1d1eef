/*
 * Draws the panel in which a user picks, creates, renames or deletes a personal view and ticks the
 * providers and patient statuses it should show. Ticks go through `toggleMember` into
 * `changeSelection`, and the new `state.selection` then feeds the boxes and the counts in the
 * section captions. The selection, the current view and the named data actions are not defined in
 * this class, which mixes in `PersonalViews`; what it keeps itself is which sections are open.
 * Modals hand their result to a data action, whose failure is turned into an answer that leaves
 * the modal open.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  CheckBoxField,
  CollapsableView,
  ContainerView,
  IconButton,
  SelectBoxField,
} from '@/app/kit';
import { type ProviderRowDescription, SelectProviderField } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { getNativeEvent } from '@/platform';
import { type ID, isVisitManagerUser, type PersonalFilterView, type User } from '@/store';
import { CreateViewModal, DeleteViewModal, UpdateViewModal } from '../modals/view-modals';
import { PATIENT_STATUSES, toggleMember, withCount } from '../view-selection';
import { PersonalViews } from './personal-views';
import { viewFilterStyles } from './view-filter-styles';

/**
 * The values serve as language terms for the section captions too, so a new section needs a term
 * of the same name.
 */
type Section = 'provider' | 'patient_status';

/**
 * Stands outside the class so that `memoize` is given the same function on every render, along
 * with the current views.
 */
const toOptions = (views: readonly PersonalFilterView[]) =>
  views.map(({ id, name }) => ({ value: id, caption: name }));

/** The editor of personal views: which one is current, and the providers and patient statuses that it shows. */
export const ViewFilter = componentFactory(
  'ViewFilter',
  ({ Parent }) =>
    class ViewFilter extends Parent<object, { openSections: readonly Section[] }> {
      static override styleSheet = viewFilterStyles;

      override resolveState(context: ResolveContext<this['props']>): Values {
        // Where there is room for one section the provider list is the one that starts open;
        // otherwise both do.
        const openSections: Section[] = this._isSmallDisplay()
          ? ['provider']
          : ['provider', 'patient_status'];
        return this.own(super.resolveState(context), this.getState({ openSections }));
      }

      /** A small display has room for one open section. */
      _isSmallDisplay(): boolean {
        // Without a theme the answer is false, so the display is treated as a large one.
        return Boolean(this.getTheme()?.getThemeProperties().IS_SMALL_DISPLAY);
      }

      onToggleSection(section: Section): false {
        // On a small display with `provider` open, toggling `patient_status` first gives both, and
        // the filter then leaves `patient_status` alone. Toggling the open section removes it, so
        // the filter leaves an empty list and everything is collapsed.
        const open = toggleMember(this.state.openSections, section);
        this.setState({
          openSections: this._isSmallDisplay() ? open.filter((one) => one === section) : open,
        });
        return false;
      }

      /** False: the search field keeps its text and its list. */
      onSelectProvider({ event, user }: { event?: unknown; user: User }): false {
        // Tab moves on from what is ticked, and would take the tick away.
        if (getNativeEvent<Partial<KeyboardEvent>>(event).key === 'Tab') return false;
        // Only the list that changed is handed over. With [3, 12] ticked, provider 7 gives [3, 7,
        // 12], and choosing 7 again gives [3, 12]; the ascending order makes the result
        // independent of the order of the ticks.
        this.changeSelection({ provider_ids: toggleMember(this.state.selection.provider_ids, user.id) });
        return false;
      }

      onPatientStatusChanged(status: string): void {
        this.changeSelection({
          patient_statuses: toggleMember(this.state.selection.patient_statuses, status),
        });
      }

      // ---------------------------------------------------------------- the modals

      /** Answers false, which keeps the modal open, after a failure that has been shown. */
      _answerModal(action: Promise<unknown>): Promise<unknown> {
        // Only a rejection becomes false; what a successful action resolves to reaches the modal
        // unchanged.
        return action.catch(() => false);
      }

      onCreateView(): void {
        this.pushModal(
          <CreateViewModal
            onCreate={(given) => this._answerModal(this.runDataAction('createView', given))}
          />,
        );
      }

      onRenameCurrentView(): void {
        // Read once, when the modal opens, so the new name goes to this view even if another one
        // is selected before the user confirms. The button for this is drawn only while a view is
        // selected, which is what `view!` relies on.
        const view = this.state.selectedView;
        this.pushModal(
          <UpdateViewModal
            name={view?.name}
            onUpdate={({ name }) => this._answerModal(this.runDataAction('renameView', view!, String(name)))}
          />,
        );
      }

      onDeleteView(): void {
        // Held from the moment the modal opens, as for renaming. A second try after a refused
        // delete therefore concerns the same view.
        const view = this.state.selectedView;
        this.pushModal(
          <DeleteViewModal onDelete={() => this._answerModal(this.runDataAction('deleteView', view!))} />,
        );
      }

      // ---------------------------------------------------------------- drawing

      _renderHeaderButton(icon: string, term: TermKey, onPress: () => void): ReactNode {
        // The button has no caption, so the tooltip is the only text that says what it does.
        return (
          <IconButton
            icon={icon}
            size={18}
            tooltip={this.langTerm(term)}
            style={this.style('headerButton')}
            onPress={onPress}
          />
        );
      }

      renderViews(): ReactNode {
        // Without a selected view, deleting, renaming and the default box are left out and the
        // select box gets null; creating a view stays possible. With no views at all the select
        // box is disabled too.
        const { views, selectedView } = this.state;
        return (
          <ContainerView style={this.style('section', 'views')}>
            <ContainerView style={this.style('header')}>
              <AdvancedText style={this.style('caption')}>{this.langTerm('views')}</AdvancedText>
              <ContainerView style={this.style('row')}>
                {selectedView &&
                  this._renderHeaderButton('fal-fa-trash-alt', 'delete_selected_view', this.onDeleteView)}
                {this._renderHeaderButton('fal-fa-plus', 'new_view', this.onCreateView)}
              </ContainerView>
            </ContainerView>
            <SelectBoxField
              caption={this.langTerm('choose_a_view')}
              options={this.memoize(toOptions, views)}
              value={selectedView?.id ?? null}
              disabled={views.length === 0}
              popupGroup="ViewFilterSelectBoxPopup"
              noOptional
              testID="chooseView"
              onChange={(id) => this.selectView(id as ID)}
            />
            {selectedView && (
              <ContainerView style={this.style('row')}>
                <CheckBoxField
                  caption={this.langTerm('default_view')}
                  tooltip={this.langTerm('make_selected_view_the_default')}
                  value={Boolean(selectedView.default)}
                  // A view stops being the default when another one becomes it.
                  disabled={Boolean(selectedView.default)}
                  captionInteractable
                  disableFlex
                  noOptional
                  style={this.style('checkBox')}
                  wrapperStyle={this.style('checkBoxField')}
                  onChange={() => this.updateAndSaveCurrentView({ default: true })}
                />
                <Button
                  type="link"
                  caption={this.langTerm('rename_view')}
                  tooltip={this.langTerm('rename_selected_view')}
                  internalContainerStyle={this.style('link')}
                  onPress={this.onRenameCurrentView}
                />
              </ContainerView>
            )}
          </ContainerView>
        );
      }

      /**
       * Both sections are drawn through here, so that opening and counting work alike. The count
       * stands in the caption, which means that a collapsed section still tells how much is
       * ticked: 2 adds "(2)", while 0 leaves the bare caption.
       */
      _renderSection(section: Section, count: number, content: ReactNode): ReactNode {
        return (
          <CollapsableView
            caption={withCount(this.langTerm(section), count)}
            collapsed={!this.state.openSections.includes(section)}
            style={this.style('section')}
            headerContainerStyle={this.style('sectionHeader')}
            captionStyle={this.style('caption')}
            onCollapseChanged={() => this.onToggleSection(section)}
          >
            {content}
          </CollapsableView>
        );
      }

      renderNoProviderMessage(): ReactNode {
        return (
          <ContainerView style={this.style('noProvider')}>
            <AdvancedText style={this.style('caption')}>{this.langTerm('no_provider_found')}</AdvancedText>
            <AdvancedText style={this.style('text')}>{this.langTerm('please_search_by')}</AdvancedText>
            <AdvancedText style={this.style('text')}>{`• ${this.langTerm('first_last_name')}`}</AdvancedText>
          </ContainerView>
        );
      }

      /** The row takes the press, so the box only shows the tick. */
      renderProviderRow({ user }: ProviderRowDescription, ticked: readonly number[]): ReactNode {
        // Without `pointerEvents="none"` one press could reach both the row and the box, and two
        // toggles of the same provider would leave the selection as it was.
        return (
          <ContainerView pointerEvents="none" style={this.style('providerRow')}>
            <CheckBoxField
              caption={user.full_name || this.langTerm('provider')}
              value={ticked.includes(user.id)}
              noOptional
              wrapperStyle={this.style('checkBoxField')}
              onChange={() => this.onSelectProvider({ user })}
            />
          </ContainerView>
        );
      }

      renderProviders(): ReactNode {
        // The count in the caption and the ticks in the rows come from this one list, so they
        // can't disagree within a render.
        const { provider_ids } = this.state.selection;
        return this._renderSection(
          'provider',
          provider_ids.length,
          <SelectProviderField
            caption={this.langTerm('search_for_a_provider')}
            source="practice"
            forcePopupVisible
            responsive
            showSearchIcon
            noOptional
            itemHeight={this.styleProp<number>('PROVIDER_ROW_HEIGHT')}
            popupContainerStyle={this.style('providerList')}
            popupItemContainerStyle={this.style('providerItem')}
            emptyMessage={this.renderNoProviderMessage}
            renderProviderRow={(row) => this.renderProviderRow(row, provider_ids)}
            onSelectUser={this.onSelectProvider}
          />,
        );
      }

      renderPatientStatuses(): ReactNode {
        // The boxes follow the fixed order of `PATIENT_STATUSES`, not that of the selection. A
        // stored status outside that list would still be counted in the caption, but would have no
        // box to take it out with.
        const { patient_statuses } = this.state.selection;
        return this._renderSection(
          'patient_status',
          patient_statuses.length,
          PATIENT_STATUSES.map((status) => (
            <CheckBoxField
              key={status}
              caption={this.langTerm(status)}
              value={patient_statuses.includes(status)}
              captionInteractable
              noOptional
              style={this.style('checkBox')}
              wrapperStyle={this.style('checkBoxField')}
              onChange={() => this.onPatientStatusChanged(status)}
            />
          )),
        );
      }

      override render(): ReactNode {
        // Users who aren't visit managers don't get the provider section. That hides the controls
        // only: provider ids which the selection already holds are not removed here.
        return (
          <ContainerView style={this.style('container')} testID="viewFilter">
            {this.renderViews()}
            {isVisitManagerUser(this.state.currentUser) && this.renderProviders()}
            {this.renderPatientStatuses()}
            <Button
              type="link"
              caption={this.langTerm('clear_filters')}
              style={this.style('clear')}
              onPress={this.clearCurrentFilters}
            />
          </ContainerView>
        );
      }
    },
  { mixins: [PersonalViews] },
);
