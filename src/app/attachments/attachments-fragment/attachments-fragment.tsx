/*
 * Lists the files of a visit and runs their upload and removal. Files from the chooser or the drop
 * zone pass through `onDrop`, those from the picture dialog go straight to `addAttachment`, which
 * finds a free name, starts the upload action and registers it with `followUpload`. Uploads are
 * kept per visit with the store, which is how the spinner, the search for a free name and
 * `finishUploads` know of them. Both actions call the service first and then write the visit's new
 * list to the store.
 */
import type { ChangeEvent, ReactNode } from 'react';
import { getStatus } from '@/api';
import {
  Button,
  DropZone,
  Icon,
  LoadingSpinner,
  MediaLibraryModal,
  MessageRow,
  type PickedMedia,
} from '@/app/kit';
import {
  componentFactory,
  type ResolveContext,
  type StyleValue,
  Text,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import { saveFile } from '@/platform';
import type { User, Visit } from '@/store';
import { Attachment } from '../attachment/attachment';
import { findFreeName, getAttachmentFileName, type VisitAttachment } from '../attachment-names';
import { followUpload, getUploadSubject, getUploads } from '../uploads';
import { attachmentsFragmentStyles } from './attachments-fragment-styles';

interface AttachmentsFragmentProps {
  /** In place of the current one. */
  visit?: Visit;
  /**
   * Takes away adding and removing, and shows a message when there are no files.
   */
  viewOnly?: boolean;
  /** False: only the tiles show, and the owner's own button calls `openDialog`. */
  showUploadControls?: boolean;
  emptyMessageContainerStyle?: StyleValue;
  attachmentStyle?: StyleValue;
  attachmentContainerStyle?: StyleValue;
  /** Of the drop zone. */
  containerStyle?: StyleValue;
}

interface AttachmentsFragmentState {
  visit: Visit | undefined;
  /** Newest first. */
  attachments: readonly VisitAttachment[];
  /**
   * Uploads are made in this user's name, and a file can be removed here if it carries this user's
   * ID.
   */
  masterUser: User | undefined;
  /**
   * Read from the store by the visit's subject, not set by this component.
   */
  isUploading: boolean;
}

/**
 * Counted in units of 1024 * 1024 bytes, so 104,857,600 bytes still pass. The same number is shown
 * to the user below the tiles.
 */
export const ATTACHMENT_LIMIT_MB = 100;

/** A visit's files, with the ways to add one and to remove one's own. */
export const AttachmentsFragment = componentFactory(
  'AttachmentsFragment',
  ({ Parent }) =>
    class AttachmentsFragment extends Parent<AttachmentsFragmentProps, AttachmentsFragmentState> {
      static override styleSheet = attachmentsFragmentStyles;
      static override defaultProps = { showUploadControls: true };

      override resolveState(context: ResolveContext<AttachmentsFragmentProps>): Values {
        const { state, selectors, props } = context;
        const visit = props.visit ?? selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), {
          visit,
          attachments: selectors.getVisitAttachments(state, visit),
          masterUser: selectors.getMasterUser(state),
          isUploading: selectors.isUnderWay(state, getUploadSubject(visit?.id)),
        });
      }

      // ---------------------------------------------------------------- adding

      /** On a computer the picture dialog crops a portrait, so there the file chooser opens. */
      openDialog(): void {
        if (this.isMobileView) {
          this.pushModal(
            <MediaLibraryModal
              onMediaSelected={({ data }) => void this.addAttachment(data)}
              onMediaError={({ type, file }) => {
                // A photo that this browser can't show opens with what the others' devices have for it.
                if (file) this.onDrop([file]);
                else
                  this.showFailure(
                    'uploadAttachment',
                    this.langTerm(type === 'camera' ? 'failed_take_picture' : 'failed_select_image'),
                  );
              }}
            />,
          );
        } else this.openFileChooser();
      }

      openFileChooser(): void {
        // Does nothing in a view-only fragment, which doesn't render the input.
        this.getReference<HTMLInputElement>('chooser')?.click();
      }

      onFilesChosen({ target }: ChangeEvent<HTMLInputElement>): void {
        // The spread copies the files into an array before the value is cleared, as clearing also
        // empties the input's own list.
        this.onDrop([...(target.files ?? [])]);
        // Or choosing the same file again would change nothing.
        target.value = '';
      }

      onDrop(files: readonly File[]): void {
        // Checked before anything is saved: one file above the limit turns away the whole
        // selection.
        if (files.some(({ size }) => size > ATTACHMENT_LIMIT_MB * 1024 * 1024)) {
          this.showFailure('uploadAttachment', this.langTerm('attachment_too_large'));
          return;
        }
        for (const file of files) {
          // The browser gives an empty `type` for a file it doesn't recognise; then the type found
          // by `saveFile` is used.
          const { path, contentType } = saveFile(file, { fileName: file.name });
          void this.addAttachment({ uri: path, type: file.type || contentType, fileName: file.name });
        }
      }

      async addAttachment(item: PickedMedia): Promise<void> {
        const { masterUser, visit, attachments } = this.state;
        const store = this.getStore();
        if (!visit || !store) return;
        // Names of running uploads count as taken, because those files aren't in `attachments`
        // yet. Of two files called "image.jpg" dropped together, the second becomes "image_2.jpg".
        const taken = [...attachments.map(getAttachmentFileName), ...getUploads(store, visit.id).keys()];
        const fileName = findFreeName(item.fileName, taken);
        // The outcome is turned into true or false, so waiting for the upload never rejects;
        // `finishUploads` builds on that.
        const upload = this.runNamedAction('uploadAttachment', masterUser!, visit, {
          ...item,
          fileName,
        }).then(
          () => true,
          () => false,
        );
        // There must be no await before this call: `onDrop` starts the next file right after it,
        // and that file's search for a name has to find this one.
        await followUpload(store, visit.id, fileName, upload);
      }

      /** Waits for the files that are on their way. False when one of them has failed, which is shown. */
      async finishUploads(): Promise<boolean> {
        const { visit } = this.state;
        const store = this.getStore();
        // Takes the uploads as they stand now; one that is added later isn't waited for. Without a
        // visit or uploads the list is empty, and `every` then answers true.
        const uploads = store && visit ? [...getUploads(store, visit.id).values()] : [];
        return (await Promise.all(uploads)).every(Boolean);
      }

      async uploadAttachmentAction(
        user: User,
        visit: Visit,
        { uri, type, fileName }: PickedMedia,
      ): Promise<void> {
        const store = this.getStore();
        const answer = await this.rarezeAPI('attachmentUpload', {
          vaultAccessToken: user.vault_access_token ?? '',
          vaultID: visit.vault_id ?? '',
          userID: user.id,
          visitID: visit.id,
          attachment: { uri, type, fileName },
        }).catch((cause) => {
          // Replaces the service's error with a message for the user and keeps the original as its
          // cause.
          throw new Error(this.langTerm('unable_add_attachment'), { cause });
        });
        // As it is now: files may have come and gone meanwhile, and the service may have told of this one.
        const stored = store?.selectors.getVisit(store.getState(), visit.id);
        // If the visit has left the store meanwhile, there is no list to extend. The action still
        // ends without an error, so the upload counts as done.
        if (!answer || !store || !stored) return;
        const { blob_id, filename } = answer;
        // Leaves out an entry that may already be there for this file, or it would show twice.
        const others = stored.attachments?.filter((one) => one.blob_id !== blob_id) ?? [];
        // Later spreads win. The present time is a fallback for a missing `created_at`, a stored
        // entry replaces it, and the last line sets what this device knows better: the local `uri`
        // and the name as it was before storing.
        const added: VisitAttachment = {
          created_at: new Date().toISOString(),
          ...stored.attachments?.find((one) => one.blob_id === blob_id),
          ...{ blob_id, filename, uri, name: fileName, user_id: user.id },
        };
        await store.dispatch(store.actions.updateVisits([{ id: visit.id, attachments: [...others, added] }]));
      }

      // ---------------------------------------------------------------- removing

      removeAttachment(attachment: VisitAttachment): void {
        // Taken before the dialog opens, so confirming removes the file from the visit that was
        // shown then, even if another has become current.
        const { visit } = this.state;
        this.showConfirmModal({
          title: this.langTerm('delete_attachment'),
          message: `${this.langTerm('you_want_delete_attachment')}\n${getAttachmentFileName(attachment)}`,
          denyButtonCaption: this.langTerm('no'),
          confirmButtonCaption: this.langTerm('yes'),
          onConfirm: () => {
            this.triggerAnalyticsEvent({
              action: 'changed',
              actionTarget: 'delete_attachment',
              targetType: 'attachment',
            });
            void this.runDataAction('removeAttachment', visit!, attachment);
          },
        });
      }

      async removeAttachmentAction({ id }: Visit, { blob_id }: VisitAttachment): Promise<void> {
        await this.rarezeAPI('removeVisitAttachment', { visitID: id, attachmentID: blob_id ?? '' }).catch(
          (error: unknown) => {
            // What isn't there any more is deleted.
            if (getStatus(error) !== 404) throw error;
          },
        );
        // Runs after the request and reads the list afresh, so files added in the meantime are
        // kept.
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          const attachments = selectors
            .getVisit(state, id)
            ?.attachments?.filter((one) => one.blob_id !== blob_id);
          // A visit that is gone or has no list gives undefined, and nothing is dispatched.
          return attachments && dispatch(actions.updateVisits([{ id, attachments }]));
        });
      }

      // ---------------------------------------------------------------- drawing

      renderAttachments(last?: ReactNode): ReactNode {
        const { viewOnly, attachmentStyle, attachmentContainerStyle } = this.props;
        const { attachments, visit, masterUser, isUploading } = this.state;
        // The list is newest first and is drawn from a reversed copy, so the newest tile stands
        // last. One spinner follows it, however many uploads are running, and then `last`. The
        // remove button needs both an editable fragment and a file of the user's own.
        return (
          <View style={this.style('tiles', attachmentContainerStyle)}>
            {attachments.toReversed().map((attachment) => (
              <Attachment
                key={attachment.blob_id}
                attachment={attachment}
                vaultID={visit?.vault_id}
                style={attachmentStyle}
                onRemove={
                  !viewOnly && attachment.user_id === masterUser?.id ? this.removeAttachment : undefined
                }
              />
            ))}
            {isUploading && <LoadingSpinner size="small" containerStyle={this.style('tile', 'box')} />}
            {last}
          </View>
        );
      }

      renderDropZone(): ReactNode {
        // A running upload counts as content, so the large note shrinks to a tile as soon as the
        // spinner appears.
        const isEmpty = this.state.attachments.length === 0 && !this.state.isUploading;
        const text = this.langTerm(
          isEmpty ? 'drag_and_drop_your_files_here_click_button' : 'drag_and_drop_your_files_here',
        );
        return (
          <DropZone
            onDropFiles={this.onDrop}
            style={this.props.containerStyle}
            activeStyle={this.style('dropActive')}
          >
            {this.renderAttachments(
              <TouchableOpacity
                role="button"
                aria-label={text}
                style={this.style('tile', 'box', 'dropNote', isEmpty && 'dropNoteAlone')}
                onPress={this.openFileChooser}
              >
                <Icon icon="fal-fa-plus" style={this.style('dropIcon')} />
                <Text style={this.style('dropText')}>{text}</Text>
              </TouchableOpacity>,
            )}
          </DropZone>
        );
      }

      renderUploadControls(): ReactNode {
        // The mobile view has a drop zone only in a browser. A press on the zone opens the file
        // chooser directly, whereas the button goes through `openDialog` and may show the picture
        // dialog.
        return (
          <>
            {(!this.isMobileView || this.isMobileBrowser) && this.renderDropZone()}
            <Text style={this.style('limit')}>
              {this.langTerm('attachment_limit_can_not_exceed', { limit: ATTACHMENT_LIMIT_MB })}
            </Text>
            <Button
              caption={this.langTerm('upload')}
              eventID="addAttachment"
              testID="uploadAttachment"
              actionable
              onPress={this.openDialog}
            />
          </>
        );
      }

      override render(): ReactNode {
        const { viewOnly, showUploadControls, emptyMessageContainerStyle } = this.props;
        const isEmpty = this.state.attachments.length === 0 && !this.state.isUploading;
        if (viewOnly && isEmpty)
          return (
            <MessageRow
              message={this.langTerm('no_attachments_submitted')}
              style={emptyMessageContainerStyle}
            />
          );
        if (viewOnly) return this.renderAttachments();
        // The hidden input is there even without the upload controls, because the owner's button
        // reaches it through `openDialog`.
        return (
          <View>
            {showUploadControls ? this.renderUploadControls() : this.renderAttachments()}
            <input
              ref={this.captureReference('chooser')}
              type="file"
              multiple
              hidden
              onChange={this.onFilesChosen}
            />
          </View>
        );
      }
    },
);
/**
 * Shares its name with the component, so an owner can type its reference and call `openDialog` or
 * `finishUploads` on it.
 */
export type AttachmentsFragment = InstanceType<typeof AttachmentsFragment>;
