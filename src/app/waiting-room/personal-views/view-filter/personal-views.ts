/*
 * Gives a component the personal views of an area and the operations on them, including one
 * unsaved view. A change goes into the store and then to `onChange`; if the view is a saved one,
 * it also waits in `_changedView` until a timer sends it. Creating, renaming and selecting another
 * view send a waiting change first, while deleting drops it. The unsaved view isn't sent to the
 * service but kept in session storage.
 */
import { type Handler, mixinFactory, type ResolveContext, type Values } from '@/framework';
import { storage } from '@/platform';
import type { ID, PersonalFilterView, User } from '@/store';
import type { ViewName } from '../modals/view-modals';
import { readSelection, toViewData, type ViewReport, type ViewSelection } from '../view-selection';

export interface PersonalViewsProps {
  area: string;
  /** Told at once of each change of what is ticked. */
  onChange?: Handler<ViewReport>;
}

interface PersonalViewsState {
  currentUser?: User;
  currentPracticeID?: number | null;
  /** The saved views of the area. */
  views: readonly PersonalFilterView[];
  /** The saved view that is current; nothing while the unsaved one is. */
  selectedView?: PersonalFilterView;
  /**
   * What is ticked at the moment. It is read from the store at the first resolve and from then on
   * set by `_showSelection`.
   */
  selection: ViewSelection;
}

/** Milliseconds from the last change of a saved view until it is sent. */
const AUTOSAVE_DELAY = 1500;

/** Keeps a person's views of an area: in the store at once, at the service after a pause. */
export const PersonalViews = mixinFactory(
  'PersonalViews',
  ({ Parent }) =>
    class PersonalViews extends Parent<PersonalViewsProps, PersonalViewsState> {
      /** The saved view with a change that the service doesn't have yet. */
      declare _changedView?: PersonalFilterView;

      override resolveState(context: ResolveContext<PersonalViewsProps>): Values {
        const { state, selectors, props, initial } = context;
        // Can be the unsaved view too. That one becomes undefined in `selectedView`, which makes
        // the next change start from `getEphemeralView`.
        const shown = selectors.getShownPersonalFilterView(state, props.area);
        return this.own(
          super.resolveState(context),
          {
            currentUser: selectors.getCurrentUser(state),
            currentPracticeID: selectors.getCurrentPracticeID(state),
            views: selectors.getPersonalFilterViewsForCurrentPracticeAndArea(state, props.area),
            selectedView: shown?.ephemeral ? undefined : shown,
          },
          initial && { selection: readSelection(shown) },
        );
      }

      /**
       * A change made less than 1500 milliseconds ago would still be waiting for its timer, so it
       * is sent before the parent takes the component down.
       */
      override componentUnmounting() {
        void this.saveViewNow();
        super.componentUnmounting();
      }

      /**
       * The area serves as the id, so there is one unsaved view for each area, and storing it
       * again replaces the former.
       */
      getEphemeralView(): PersonalFilterView {
        const { area } = this.props;
        const { currentUser, currentPracticeID } = this.state;
        const owner = { user_id: currentUser?.id, practice_id: currentPracticeID };
        return { id: area, area, ...owner, default: false, data: null, ephemeral: true };
      }

      /** Makes the view the current one. A default view takes that mark from the others. */
      _storeView(view: PersonalFilterView): void {
        // With view 1 as the default, storing view 2 as the default updates both: 1 loses the mark
        // and 2 gets it. The view itself is filtered out of the others, or its old form would be
        // in the update as well.
        const others = view.default ? this.state.views.map((other) => ({ ...other, default: false })) : [];
        this.setState({ selectedView: view.ephemeral ? undefined : view });
        void this.getStore()?.multiDispatchUpdate({
          data: { personal_filter_views: [...others.filter(({ id }) => id !== view.id), view] },
        });
        void this.enterSession({ selectedFilterViewID: view.id });
        if (!view.ephemeral) return;
        storage
          .setValue(`_rarezeEphemeralPersonalFilterView_${this.props.area}`, view, 'session')
          .catch((error: unknown) => console.error('The filters could not be kept: ', error));
      }

      _showSelection(selection: ViewSelection): void {
        this.setState({ selection });
        this.callProvidedCallback('onChange', { filters: selection });
      }

      // ---------------------------------------------------------------- changing the current view

      updateAndSaveCurrentView(changes: Partial<PersonalFilterView>): void {
        // Without a saved view the change is laid over a fresh unsaved one, which is stored but
        // never reaches the timer below.
        const view = { ...(this.state.selectedView ?? this.getEphemeralView()), ...changes };
        this._storeView(view);
        if (view.ephemeral) return;
        // Holds the complete view, not just the changes, so after several quick ones a single
        // request can carry them all.
        this._changedView = view;
        this.delay(this.saveViewNow, AUTOSAVE_DELAY, 'autoSaveTimer');
      }

      /**
       * Merges one level deep: a list among the changes replaces the old list, so it has to be
       * given complete.
       */
      changeSelection(changes: Partial<ViewSelection>): void {
        const selection = { ...this.state.selection, ...changes };
        this.updateAndSaveCurrentView({ data: toViewData(selection) });
        this._showSelection(selection);
      }

      /** Leaves the saved view that was current as it is. */
      clearCurrentFilters(): void {
        // Doesn't touch `_changedView` or its timer, so a waiting change of the view that is left
        // still gets sent.
        this._storeView(this.getEphemeralView());
        this._showSelection(readSelection());
      }

      selectView(id: ID): void {
        const view = this.state.views.find((other) => other.id === id);
        // An unknown id and the view that is already current are both ignored.
        if (!view || id === this.state.selectedView?.id) return;
        // Runs up to its request before the next line, so it has taken the former view's change
        // before another view becomes current.
        void this.saveViewNow();
        this._storeView(view);
        this._showSelection(readSelection(view));
      }

      // ---------------------------------------------------------------- the service

      /** A failure is shown, and the change is sent again at the next occasion. */
      async saveViewNow(): Promise<void> {
        const view = this._changedView;
        this.clearDelay('autoSaveTimer');
        // Emptied before the request, so a change made while it runs is recorded separately and
        // isn't wiped when it ends.
        this._changedView = undefined;
        if (!view) return;
        try {
          await this.runDataAction('saveView', view);
        } catch {
          // A newer change made during the request stays. Otherwise the view is looked up again by
          // its id, which gives its latest form, or nothing if it has been removed meanwhile. No
          // timer is started here.
          this._changedView ??= this.state.views.find(({ id }) => id === view.id);
        }
      }

      /**
       * Sends the whole view. `renameViewAction` calls it directly, so a failure there rejects
       * instead of being caught as in `saveViewNow`.
       */
      saveViewAction({ id, name, data, area, default: isDefault }: PersonalFilterView): Promise<unknown> {
        return this.rarezeAPI('updatePersonalFilterView', {
          personalFilterViewID: id,
          name,
          data,
          area,
          default: isDefault,
        });
      }

      async createViewAction({ name, isDefault }: ViewName): Promise<void> {
        // Read before the first wait, so the new view gets what was ticked when it was asked for,
        // even if that changes while the former view is being saved.
        const { currentUser, currentPracticeID, selection } = this.state;
        await this.saveViewNow();
        const answer = await this.rarezeAPI('createPersonalFilterView', {
          practiceID: currentPracticeID!,
          userID: currentUser!.id,
          area: this.props.area,
          name,
          default: isDefault,
          data: toViewData(selection),
        });
        const view = answer?.data.personal_filter_views?.[0];
        // An answer without a view counts as a failure, and nothing is stored.
        if (!view) throw new Error(this.langTerm('error_problem_creating_personal_filter_view'));
        this._storeView(view);
      }

      async renameViewAction(view: PersonalFilterView, name: string): Promise<void> {
        await this.saveViewNow();
        await this.saveViewAction({ ...view, name });
        // The save above may have failed and put its change back. That copy has the old name, so
        // sending it later would undo the renaming.
        this._changedView = undefined;
        this._storeView({ ...view, name });
      }

      async deleteViewAction(view: PersonalFilterView): Promise<void> {
        // Stops the timer, so it can't send an update for a view that is being deleted. The change
        // itself is dropped only after the deletion succeeds; if that fails, it is still there for
        // the next save.
        this.clearDelay('autoSaveTimer');
        await this.rarezeAPI('deletePersonalFilterView', { personalFilterViewID: view.id });
        this._changedView = undefined;
        // Makes the unsaved view current before the deleted one is taken out of the store, so the
        // selection doesn't point to a view that is gone.
        this.clearCurrentFilters();
        this.getStore(({ dispatch, actions }) => dispatch(actions.updatePersonalFilterViews(view, true)));
      }
    },
);
