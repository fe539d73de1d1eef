/*
 * Shows the current practice's name and, for people with other practices, turns it into a toggle
 * for a searchable, paged menu. The menu asks `loadPractices` for each page, which keeps the
 * practices in the state, from where `getMenuItems` makes the rows. Typing changes the search text
 * after a delay and restarts the menu's data source, so the next request carries the new text.
 * Choosing a row runs `switchPractice`, which on success clears the former selection and goes to
 * the home page that fits the user's role in the new practice. Waits are kept under separate keys,
 * and the drawing methods choose between spinner, message and toggle by them.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  ContainerView,
  type LoadAnswer,
  LoadingSpinner,
  type LoadRequest,
  type MenuItem,
  PopupMenu,
  TextField,
} from '@/app/kit';
import { componentFactory, type ResolveContext, type RouteTarget, type Values } from '@/framework';
import { getNativeEvent } from '@/platform';
import { isPatientUser, type Practice } from '@/store';
import { BELOW, PopupToggle } from '../user-menu/popup-toggle';
import { practiceSwitchButtonStyles } from './practice-switch-button-styles';

interface PracticeSwitchButtonState {
  currentPractice?: Practice;
  /** The person's other practices. */
  practiceIDs: readonly number[];
  /** The practices that the service has listed so far. */
  practices: readonly Practice[];
  /** The search text as it was typed. */
  searchTerm: string;
}

/**
 * Each part may be missing, so `loadPractices` has a fallback for the list and for the counts.
 */
interface PracticesAnswer {
  data?: { practices?: readonly Practice[] | null };
  meta?: { total?: number; total_in_set?: number };
}

/**
 * Counts the dots as well: a longer name keeps its first 37 characters.
 */
const LONGEST_NAME = 40;
/**
 * Applies to the trimmed text. An empty text is exempt, because it brings back the whole list.
 */
const SHORTEST_SEARCH = 3;
const SEARCH_DELAY_MS = 1000;

/** The list follows the text by itself. */
const staysInField = () => false;

/** The name of the current practice; for those who work for several, a menu to choose another one. */
export const PracticeSwitchButton = componentFactory(
  'PracticeSwitchButton',
  ({ Parent }) =>
    class PracticeSwitchButton extends Parent<object, PracticeSwitchButtonState> {
      static override styleSheet = practiceSwitchButtonStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const currentPractice = selectors.getCurrentPractice(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ practices: [], searchTerm: '' }),
          currentPractice,
          practiceIDs: this.memoizeWithCacheID(
            'practiceIDs',
            (ids, current) => (ids ?? []).filter((id) => id !== current),
            selectors.getCurrentUser(state)?.practice_ids,
            currentPractice?.id,
          ),
        });
      }

      // ---------------------------------------------------------------- the list

      /** Called by the menu, page by page. */
      async loadPractices({ loadType, offset, limit }: LoadRequest): Promise<LoadAnswer> {
        // The key differs from the 'data' of `refreshDataSource`, so loading a further page
        // doesn't bring up the header's spinner. The ids sent are the person's other practices;
        // the current one was taken out in `resolveState`.
        const answer: PracticesAnswer | undefined = await this.waitOn('getUserPractices', () =>
          this.rarezeAPI('getPracticesBulk', {
            practiceIDs: this.state.practiceIDs,
            lite: true,
            paginate: true,
            offset,
            limit,
            name_search: this.state.searchTerm.trim(),
            order_by: 'name',
            order_dir: 'asc',
          }),
        );
        const items = answer?.data?.practices ?? [];
        // Without a count from the service, the set is taken to end with this page: an offset of
        // 20 and 5 items give 25.
        const { total, total_in_set: totalInSet = offset + items.length } = answer?.meta ?? {};
        // Only 'load' adds to the list. Other load types start it anew, so rows of an earlier
        // search don't stay in front of the new ones. The list is read after the request has been
        // answered, not before.
        this.setState({ practices: loadType === 'load' ? [...this.state.practices, ...items] : items });
        return { items, total, totalInSet };
      }

      /**
       * Closing also drops a search that is still waiting for its delay. Otherwise it would set
       * its text after the menu has closed, and the next opening would begin with a filtered list.
       */
      override togglePopup(isVisible?: boolean | null) {
        super.togglePopup(isVisible);
        if (this.state.popupVisible) return;
        this.clearDelay('SearchTextChange');
        this.setState({ searchTerm: '' });
      }

      async refreshDataSource() {
        // The reference is there only while the menu is mounted; with the menu closed there is
        // nothing to restart.
        const menu = this.getReference<PopupMenu>('popupMenu');
        if (menu) await this.waitOn('data', () => menu.restartDataSource());
      }

      onSearchTextChange(text: string | null | undefined) {
        const searchTerm = text ?? '';
        const { length } = searchTerm.trim();
        // One or two letters change nothing, neither the text in the state nor the list. For
        // example, 'bi ' counts as two and is passed over.
        if (length > 0 && length < SHORTEST_SEARCH) return;
        // The shared name makes a later change replace the one still waiting, so a run of
        // keystrokes ends in one search.
        this.delay(
          () => {
            // Set before the restart, because `loadPractices` takes the text from the state and
            // not from an argument.
            this.setState({ searchTerm });
            void this.refreshDataSource();
          },
          SEARCH_DELAY_MS,
          'SearchTextChange',
        );
      }

      onClearIconPress() {
        // The same icon is a magnifying glass while there is no text, and pressing it then does
        // nothing.
        if (!this.state.searchTerm) return;
        // Clearing takes effect at once, so a delayed search must not come after it and put its
        // text back.
        this.clearDelay('SearchTextChange');
        this.setState({ searchTerm: '' });
        void this.refreshDataSource();
      }

      /** Letters belong to the search field, not to the menu. */
      onMenuKey(event: unknown): boolean {
        // Named keys such as 'Enter' or 'ArrowDown' are longer than one character and give true;
        // 'a' gives false. An event without a key counts as an empty string and gives false too.
        const { key = '' } = getNativeEvent<{ key?: string }>(event);
        return key.length > 1;
      }

      /**
       * Rebuilt when the state holds another array of practices, which `loadPractices` makes sure
       * of by never changing the old one in place. The practice's own fields are spread first, so
       * the caption, style, test id and press handler here win over fields of the same name.
       */
      getMenuItems(): MenuItem[] {
        return this.memoizeWithCacheID(
          'menuItems',
          (practices: readonly Practice[]) =>
            practices.map((practice) => ({
              ...practice,
              caption: practice.name ?? '',
              captionStyle: this.style('menuItemCaption'),
              testID: `practice-switch-${practice.id}`,
              onPress: () => void this.switchPractice(practice),
            })),
          this.state.practices,
        );
      }

      // ---------------------------------------------------------------- the switch

      async switchPractice(practice: Practice): Promise<void> {
        const app = this.getApp();
        // `changePractice` reports its outcome through the callback. The toast is turned off there
        // because both outcomes get one here. While the 'transition' key is waited on,
        // `_renderSwitch` leaves the toggle out.
        await this.waitOn('transition', () =>
          app?.changePractice(practice, { showToast: false }, (error) => {
            // A failed change ends here: the selection stays as it was and the user stays on the
            // page.
            if (error) {
              this.showToastError(this.langTerm('error_attempting_set_practice'));
              return;
            }
            this._enterPractice();
            this.showToastSuccess(this.langTerm('practice_switched_successfully'));
          }),
        );
      }

      /** Patients of the former practice don't stay selected in this one, nor come back by the back button. */
      _enterPractice() {
        // These fields refer to people and visits of the practice just left, so they are emptied
        // before the navigation below starts.
        void this.enterSession({
          visit: null,
          currentlySelectedPatientID: null,
          currentlySelectedVisitID: null,
          selectedUserID: null,
        });
        // The same person can be a patient of one practice and work at another.
        const user = this.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
        // The user was read from the store after the change and not before, so the role is the one
        // held in the new practice. A physician at practice 7 who is a patient at practice 100
        // lands in `patientHome` after switching to 100.
        const home: RouteTarget = isPatientUser(user)
          ? { flow: 'patientHome' }
          : { flow: 'providerHome', page: 'WaitingRoomPage', urlParams: { areaMode: 'waiting-room' } };
        void this.navigateTo({ ...home, reset: true, unasked: true });
      }

      // ---------------------------------------------------------------- drawing

      shouldShowSwitch(): boolean {
        // During enrollment and intake the name is plain text even for people with several
        // practices.
        const { isEnrollmentFlow, isIntakeFlow } = this.context;
        return this.state.practiceIDs.length > 0 && !isEnrollmentFlow && !isIntakeFlow;
      }

      renderLoadingSpinner(): ReactNode {
        return <LoadingSpinner size="small" containerStyle={this.style('spinner')} />;
      }

      renderPopupMenuHeader(): ReactNode {
        const { searchTerm } = this.state;
        // The first load has a spinner of its own through `renderDataSourceLoading`, so the header
        // leaves its spinner out then. The reference is still empty when the header is first
        // drawn, hence the optional call.
        const isFirstLoad = this.getReference<PopupMenu>('popupMenu')?.isWaiting('initial');
        return (
          <>
            <TextField
              field="practice_search"
              caption={this.langTerm('search_by_name')}
              labelPosition="placeholder"
              skipFormRegistration
              autoFocus
              autoCorrect={false}
              autoCapitalize="none"
              autoFill={false}
              value={searchTerm}
              icon={searchTerm ? 'fas-fa-times-circle' : 'fal-fa-search'}
              iconStyle={this.style('searchIcon')}
              wrapperStyle={this.style('searchField')}
              onIconPress={this.onClearIconPress}
              onChange={this.onSearchTextChange}
              onSubmitEditing={staysInField}
            />
            {this.isWaiting('data') && !isFirstLoad && this.renderLoadingSpinner()}
          </>
        );
      }

      renderEmptyMessage(): ReactNode {
        // While a new search is under way, an empty list doesn't yet mean that nothing was found,
        // so the message waits for the answer.
        if (this.isWaiting('data')) return null;
        return (
          <ContainerView style={this.style('emptyMessage')}>
            <AdvancedText style={this.style('emptyMessageText')}>
              {this.langTerm('no_practices_found')}
            </AdvancedText>
          </ContainerView>
        );
      }

      _renderSwitch(caption: string): ReactNode {
        const { popupVisible } = this.state;
        // Three cases follow: a switch with the menu closed shows the spinner in the toggle's
        // place, a switch with the menu still open shows neither, and otherwise the toggle is
        // drawn.
        const isSwitching = this.isWaiting('transition');
        return (
          <>
            {popupVisible && (
              <PopupMenu
                testID="practice-switch-popup"
                anchor={this}
                anchorPosition={BELOW}
                items={this.getMenuItems()}
                passive
                onDataSourceLoadItems={this.loadPractices}
                onHandleKeyDown={this.onMenuKey}
                renderDataSourceLoading={this.renderLoadingSpinner}
                renderHeader={this.renderPopupMenuHeader}
                renderEmptyMessage={this.renderEmptyMessage}
                containerStyle={this.style('menu')}
                onClose={this.onMenuClose}
                ref={this.captureReference('popupMenu')}
              />
            )}
            {isSwitching
              ? !popupVisible && this.renderLoadingSpinner()
              : this.renderToggle({
                  caption,
                  disabled: this.isWaiting(),
                  testID: 'practiceSwitchButton',
                })}
          </>
        );
      }

      override render() {
        const name = this.state.currentPractice?.name ?? '';
        const caption = name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME - 3)}...` : name;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            {this.shouldShowSwitch() ? (
              this._renderSwitch(caption)
            ) : (
              <AdvancedText numberOfLines={1} style={this.style('practiceName')}>
                {caption}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }
    },
  { mixins: [PopupToggle] },
);
/**
 * The type of an instance, as a ref to this component needs it.
 */
export type PracticeSwitchButton = InstanceType<typeof PracticeSwitchButton>;
