/*
 * Hands the clipboard button a function instead of a text, so the link is requested from the
 * service when the button asks for it. A link once read is kept on the instance together with its
 * visit's id and serves later presses. While the request runs, a spinner stands in for the
 * caption. The outcome of the copying comes back through `onSuccess` or `onError`, which show a
 * toast and then call the handler given in the props.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ClipboardButton, LoadingSpinner } from '@/app/kit';
import { componentFactory, type Handler, rarezeStyleFactory, type StyleInput } from '@/framework';
import type { Visit } from '@/store';
import { JOIN_PAGE_PATH } from '../join-link';

interface CopyVisitLinkButtonProps {
  visit: Visit;
  caption?: string;
  captionStyles?: StyleInput;
  disabled?: boolean;
  onSuccess?: Handler;
  /** The link could not be put on the clipboard. */
  onError?: Handler<{ clipboardText: string }>;
}

const copyVisitLinkButtonStyles = rarezeStyleFactory((theme) => ({
  caption: { ...theme.FONT_REGULAR, fontSize: theme.DEFAULT_FONT_SIZE, color: theme.FONT_ASPHALT },
  captionDisabled: { color: theme.textColor(theme.WHITE_COLOR, 3) },
}));

/** Copies a link with which a guest can ask to join the visit. */
export const CopyVisitLinkButton = componentFactory(
  'CopyVisitLinkButton',
  ({ Parent }) =>
    class CopyVisitLinkButton extends Parent<CopyVisitLinkButtonProps> {
      static override styleSheet = copyVisitLinkButtonStyles;

      /** Kept with its visit's id: the button may be given another patient's visit. */
      declare visitShareableLink?: { visitID: number; link: string };

      /** Nothing after a failure, which is shown, and when the visit has changed meanwhile. */
      async fetchVisitShareableLink(): Promise<string | undefined> {
        // The id is taken before the request, because the props may hold another visit by the time
        // the answer arrives.
        const { id: visitID, practice_id } = this.props.visit;
        if (this.visitShareableLink?.visitID === visitID) return this.visitShareableLink.link;
        const practice = this.getStore(({ state, selectors }) => selectors.getPractice(state, practice_id));
        const clientURL = this.buildHostURL({ path: JOIN_PAGE_PATH, practiceHandle: practice?.handle });
        const read = async () => {
          const answer = await this.rarezeAPI('getVisitShareableLink', { visitID, clientURL });
          const link = answer?.data?.visit_link;
          // An answer without a link is turned into an error, so it takes the same path as a
          // failed request.
          if (!link) throw new Error(this.langTerm('error_generic_error_message'));
          return link;
        };
        // `waitOn` marks 'link' as busy, which `render` reads for the spinner. The final `catch`
        // turns a failure into undefined, so the function resolves in that case too.
        const link = await this.attempt('readLink', () => this.waitOn('link', read)).catch(() => undefined);
        // Stored under the id that was asked for, even if the visit has changed. If visit 10 was
        // asked for and 11 is now in the props, the link is kept for 10, this call gives
        // undefined, and the next press requests one for 11.
        if (link) this.visitShareableLink = { visitID, link };
        return visitID === this.props.visit.id ? link : undefined;
      }

      onSuccess() {
        this.showToastSuccess(this.langTerm('the_link_was_copied_to_the_clipboard'));
        this.callProvidedCallback('onSuccess');
      }

      onError() {
        // Taken from what the fetch has kept, so the toast and the caller's handler get the same
        // link.
        const link = this.visitShareableLink?.link ?? '';
        this.showToastError(
          this.langTerm('the_following_link_could_not_be_copied_to_the_clipboard', { link }),
        );
        this.callProvidedCallback('onError', { clipboardText: link });
      }

      override render(): ReactNode {
        const { caption = this.langTerm('copy_visit_link'), captionStyles, disabled } = this.props;
        return (
          <ClipboardButton
            text={this.fetchVisitShareableLink}
            disabled={disabled}
            onSuccess={this.onSuccess}
            onError={this.onError}
          >
            {this.isWaiting('link') ? (
              <LoadingSpinner size="tiny" />
            ) : (
              <AdvancedText style={this.style('caption', captionStyles, disabled && 'captionDisabled')}>
                {caption}
              </AdvancedText>
            )}
          </ClipboardButton>
        );
      }
    },
);
