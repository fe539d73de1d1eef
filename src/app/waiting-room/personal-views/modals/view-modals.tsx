/*
 * Provides the dialogs that create, rename and delete a personal view. Creating and renaming share
 * a base dialog, which holds the form and hands its values to the opener through the prop named by
 * `saveEventName`. Deleting has no form and passes on the press that confirmed it. The dialogs
 * store nothing themselves; that is up to the handlers they are given.
 */
import type { ReactNode } from 'react';
import {
  BottomModal,
  CheckBoxField,
  CLOSE_RESULT,
  type CloseEvent,
  Form,
  type ModalButtonEntry,
  TextField,
} from '@/app/kit';
import { componentFactory, type Handler, rarezeStyleFactory } from '@/framework';

export interface ViewName {
  name: string;
  isDefault: boolean;
}

const MAX_NAME_LENGTH = 32;

const viewNameModalStyles = rarezeStyleFactory((theme) => ({
  container: { desktop: { width: 400 } },
  titleBar: { mobile: { borderBottomWidth: 1, borderColor: theme.GREY01_COLOR } },
  form: { alignSelf: 'stretch', paddingVertical: theme.DEFAULT_PADDING / 2 },
}));

/** Asks for a view's name. It stays open, with what was typed, when its opener fails to save that. */
const ViewNameModal = componentFactory(
  'ViewNameModal',
  ({ Parent }) =>
    class ViewNameModal extends Parent<{ name?: string | null; saveEventName?: string }> {
      static override styleSheet = viewNameModalStyles;

      /** The form says beside its field what is missing. */
      override showValidationError() {
        return undefined;
      }

      /**
       * Runs from the confirm button and from submitting the text field alike. The result is false
       * after a success and after a failure.
       */
      async onSave(): Promise<false> {
        // The rename dialog has no `isDefault` field, so the value is missing there and becomes
        // false. A false from that dialog therefore says nothing about whether the view is the
        // default one.
        const save = ({ name, isDefault }: ViewName) =>
          this.resolve(this.props.saveEventName, CLOSE_RESULT.confirmed, {
            name,
            isDefault: Boolean(isDefault),
          });
        // The rejection ends here; otherwise it would reach whatever called the handler, which has
        // nothing to add to it.
        await this.save(save).catch(() => undefined);
        return false;
      }

      /**
       * The confirm entry has no caption of its own; the dialogs built on this one set
       * `confirmButtonCaption` in their default props.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return super.getButtons(
          { caption: this.langTerm('cancel') },
          { actionable: true, theme: 'default', onPress: this.onSave },
        );
      }

      /**
       * A place for derived dialogs to add fields. What it returns is drawn inside the form, so
       * its values are saved together with the name.
       */
      renderMoreFields(): ReactNode {
        return null;
      }

      /**
       * An existing name is selected whole, so typing replaces it: "Mornings" is selected from 0
       * to 8. Without a name there is nothing to select.
       */
      override getContent(): ReactNode {
        const { name } = this.props;
        return (
          <Form guarded ref={this.setFormReference} style={this.style('form')}>
            <TextField
              field="name"
              caption={this.langTerm('view_name')}
              defaultValue={name}
              selectionRange={name ? { start: 0, end: name.length } : undefined}
              validate="required"
              maxLength={MAX_NAME_LENGTH}
              // The focus would scroll a page that shows the dialog inline, such as the gallery.
              autoFocus={!this.props.inline}
              autoFill={false}
              onSubmitEditing={this.onSave}
            />
            {this.renderMoreFields()}
          </Form>
        );
      }
    },
  { parent: BottomModal },
);

export const CreateViewModal = componentFactory(
  'CreateViewModal',
  ({ Parent }) =>
    class CreateViewModal extends Parent<{ onCreate: Handler<ViewName> }> {
      /**
       * `saveEventName` has to match the name of the handler prop, since `onSave` finds the
       * handler by it.
       */
      static override defaultProps: object = {
        title: { term: 'choose_a_view_name' },
        confirmButtonCaption: { term: 'save_view' },
        saveEventName: 'onCreate',
      };

      /**
       * The field's name must stay `isDefault`, the key that `onSave` takes from the form's
       * values.
       */
      override renderMoreFields(): ReactNode {
        return (
          <CheckBoxField
            field="isDefault"
            caption={this.langTerm('make_this_my_default_view')}
            captionInteractable
            noOptional
          />
        );
      }
    },
  { parent: ViewNameModal },
);

export const UpdateViewModal = componentFactory(
  'UpdateViewModal',
  ({ Parent }) =>
    class UpdateViewModal extends Parent<{ onUpdate: Handler<ViewName> }> {
      /**
       * Renaming needs no more than the base dialog's form, so just the texts and the handler's
       * name differ.
       */
      static override defaultProps: object = {
        title: { term: 'rename_view' },
        confirmButtonCaption: { term: 'save_changes' },
        saveEventName: 'onUpdate',
      };
    },
  { parent: ViewNameModal },
);

export const DeleteViewModal = componentFactory(
  'DeleteViewModal',
  ({ Parent }) =>
    class DeleteViewModal extends Parent<{ onDelete: Handler<CloseEvent> }> {
      static override defaultProps: object = {
        title: { term: 'delete_view' },
        message: { term: 'delete_view_modal' },
      };

      /**
       * Keeps the parent's layout of buttons and replaces what confirming does: it resolves
       * `onDelete` instead of saving a form.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return super.getButtons(
          { caption: this.langTerm('cancel') },
          {
            caption: this.langTerm('delete_view'),
            theme: 'default',
            onPress: (press) => this.resolve('onDelete', CLOSE_RESULT.confirmed, press),
          },
        );
      }
    },
  { parent: BottomModal },
);
