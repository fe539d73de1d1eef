/*
 * Takes a provider from an empty biography to a published one. `render` picks the screen from the
 * state: the published text, the editor, the generator's questions, or the choice between
 * generating and writing. `updateProfile` fills `profile` and so opens the editor, whether the
 * text comes from `BioGenerator` or is a placeholder. Saving and publishing both go through
 * `_saveText`, which reads the editor and hands the text on to be sent to the service and then put
 * into the store.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, HTMLEditor, Icon, NavigationButtons } from '@/app/kit';
import { componentFactory, type ResolveContext, TouchableOpacity, type Values } from '@/framework';
import type { TermKey } from '@/language';
import type { User } from '@/store';
import { escapeHTML } from '@/utils';
import { AccountPanel } from '../account-panel';
import { BioGenerator } from './bio-generator';
import { biographyStyles } from './biography-styles';
import { UserBio } from './user-bio';

interface MyBioPanelState {
  currentUser: User | undefined;
  /** The HTML that the editor is given. */
  profile: string;
  published: boolean;
  /** The editor shows the text, which can be saved and published from then on. */
  isEditorReady: boolean;
  generatorMode: boolean;
  /** The tile of the generator is selected; otherwise the tile for writing. */
  generatorButton: boolean;
}

/** Where a provider writes and publishes a biography. */
export const MyBioPanel = componentFactory(
  'MyBioPanel',
  ({ Parent }) =>
    class MyBioPanel extends Parent<{}, MyBioPanelState> {
      static override styleSheet = biographyStyles;

      override resolveState(context: ResolveContext): Values {
        const currentUser = context.selectors.getCurrentUser(context.state);
        return this.own(super.resolveState(context), {
          currentUser,
          ...this.getState({
            profile: currentUser?.profile?.body ?? '',
            published: Boolean(currentUser?.profile?.published),
            isEditorReady: false,
            generatorMode: false,
            generatorButton: true,
          }),
        });
      }

      /** Reads the editor; while the preview shows, the published text. */
      _getText(): string {
        // `??` keeps an empty string, so a text that was cleared in the editor is read as empty
        // and not replaced by the earlier one.
        return this.getReference<HTMLEditor>('htmlEditor')?.value() ?? this.state.profile;
      }

      _saveText(published: boolean): Promise<void> | undefined {
        // The text is read when `save` runs, within the editor's `saveEntries`, and not
        // beforehand.
        const save = () =>
          this.runDataAction('saveProfile', this.state.currentUser!, this._getText(), published);
        return this.getReference<HTMLEditor>('htmlEditor')?.saveEntries(save);
      }

      async saveProfile(): Promise<void> {
        // The button for this is drawn on the editor's screen alone, where the biography isn't
        // published, so `false` leaves that as it is.
        await this._saveText(false);
        this.showToastSuccess(this.langTerm('successfully_updated_information'));
      }

      async togglePublished(): Promise<void> {
        const { currentUser, published } = this.state;
        // Read before anything is awaited, since it goes into the state below. When unpublishing,
        // no editor is mounted, so this is the text of the state, with which the editor then
        // opens.
        const profile = this._getText();
        if (published) {
          await this.runDataAction('unpublishProfile', currentUser!);
        } else {
          await this._saveText(true);
          this.showToastSuccess(this.langTerm('bio_successfully_published'));
        }
        // A rejection above skips this and leaves the screen as it was. After unpublishing, a new
        // editor is mounted, so the buttons must wait for its `onReady` again.
        this.setState({ profile, published: !published, isEditorReady: false });
      }

      /**
       * The text is plain while `profile` is HTML, so it is escaped: a "<" in an answer stays a
       * character. An empty text is replaced by the prompt to write, since `render` doesn't show
       * the editor for an empty `profile`.
       */
      updateProfile(text: string): void {
        this.setState({ profile: escapeHTML(text || this.langTerm('write_your_bio_here')) });
      }

      assistantContinue(): void {
        if (this.state.generatorButton) this.setState({ generatorMode: true });
        else this.updateProfile('');
      }

      /**
       * The service comes first: if it rejects, the store isn't touched and keeps the earlier
       * biography.
       */
      async saveProfileAction({ id }: User, body: string, published: boolean): Promise<void> {
        await this.rarezeAPI('saveProfile', { userID: id, profile: body, published });
        await this.getStore()?.multiDispatchUpdate({
          data: { users: [{ id, profile: { body, published } }] },
        });
      }

      /**
       * The earlier profile is spread so that its `body` goes along in the update and `published`
       * alone changes. As with saving, the store follows after the service.
       */
      async unpublishProfileAction({ id, profile }: User): Promise<void> {
        await this.rarezeAPI('unpublishProfile', { userID: id });
        await this.getStore()?.multiDispatchUpdate({
          data: { users: [{ id, profile: { ...profile, published: false } }] },
        });
      }

      /**
       * `vertical` is set for exactly one button; two, or no `buttons` at all, give false.
       */
      _renderScreen(description: TermKey | undefined, content: ReactNode, buttons?: ReactNode[]): ReactNode {
        return super.render(
          <>
            {this.renderHeader('my_bio', 'fal-fa-file-certificate', description)}
            {content}
            <NavigationButtons vertical={buttons?.length === 1}>{buttons}</NavigationButtons>
          </>,
        );
      }

      /**
       * A published text has no editor to wait for, so `published` alone is enough for the button
       * that unpublishes. Saving and publishing need `isEditorReady`, because the text is read
       * from the editor, which must show it first. While something is under way, the buttons are
       * disabled in either case.
       */
      _renderButton(term: TermKey, testID: string, action: 'saveProfile' | 'togglePublished'): ReactNode {
        return (
          <Button
            key={testID}
            caption={this.langTerm(term)}
            eventID={action}
            testID={testID}
            actionable={action === 'togglePublished'}
            disabled={this.isWaiting() || !(this.state.published || this.state.isEditorReady)}
            onPress={() => this[action]()}
          />
        );
      }

      _renderTile(generatorButton: boolean, term: TermKey, icon: string, testID: string): ReactNode {
        // Both tiles compare themselves with the same boolean, so exactly one of them is selected.
        const isSelected = generatorButton === this.state.generatorButton;
        const color = isSelected ? 'onAccent' : 'accent';
        return (
          <TouchableOpacity
            role="radio"
            aria-checked={isSelected}
            testID={testID}
            style={this.style('tile', isSelected && 'tileSelected')}
            onPress={() => this.setState({ generatorButton })}
          >
            <Icon icon={icon} style={this.style('tileIcon', color)} />
            <AdvancedText style={this.style('text', color)}>{this.langTerm(term)}</AdvancedText>
          </TouchableOpacity>
        );
      }

      override render(): ReactNode {
        const { currentUser, published, profile, generatorMode } = this.state;
        // The order of the checks matters. A published biography comes before the rest, and a
        // filled `profile` wins over `generatorMode`, which is still true after the generator has
        // delivered its text.
        if (published) {
          return this._renderScreen(undefined, currentUser && <UserBio provider={currentUser} />, [
            this._renderButton('unpublish_and_edit', 'togglePublished', 'togglePublished'),
          ]);
        }
        if (profile) {
          return this._renderScreen(
            'write_a_little_bit_about_yourself',
            <HTMLEditor
              ref={this.captureReference('htmlEditor')}
              value={profile}
              onReady={() => this.setState({ isEditorReady: true })}
              style={this.style('editor')}
            />,
            [
              this._renderButton('save', 'saveProfile', 'saveProfile'),
              this._renderButton('publish', 'togglePublish', 'togglePublished'),
            ],
          );
        }
        // No buttons are passed, as the generator brings its own for going back and on.
        if (generatorMode)
          return this._renderScreen(
            'answer_a_few_questions_about_yourself',
            <BioGenerator onGenerate={this.updateProfile} />,
          );
        return this._renderScreen(
          'answer_a_few_questions_about_yourself_or_write',
          <ContainerView role="radiogroup" style={this.style('wrappingRow')}>
            {this._renderTile(true, 'begin_bio_generator', 'fal-fa-cog', 'beginBioGenerator')}
            {this._renderTile(false, 'write_your_bio', 'fal-fa-pen', 'writeBio')}
          </ContainerView>,
          [
            <Button
              key="continue"
              caption={this.langTerm('continue')}
              testID="continue"
              actionable
              onPress={this.assistantContinue}
            />,
          ],
        );
      }
    },
  { parent: AccountPanel },
);
