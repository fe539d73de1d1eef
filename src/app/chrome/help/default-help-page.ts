/*
 * Builds the HTML of the standard help page: a ticket link, a phone link and a button to the
 * knowledge base. Tokens in braces and between double exclamation marks stay in the returned text,
 * so whoever displays it has to fill them in.
 */
import { langTerm, type TermKey } from '@/language';
import { formatPhoneNumber } from '@/store';
import { escapeHTML } from '@/utils';

/**
 * Sizes are written as expressions over the theme's padding. With a DEFAULT_PADDING of 24,
 * LINK_PADDING would round to 5 and LINK_DISTANCE to 20.
 */
const PADDING = '{ADD:DEFAULT_PADDING:-5}';
const LINK_PADDING = '{ROUND:{MUL:DEFAULT_PADDING:0.2083}}';
const LINK_DISTANCE = '{ROUND:{MUL:DEFAULT_PADDING:0.8333}}';
// High enough for a thumb.
const LINK_STYLE = `flex: 1 1 0; display: flex; align-items: center; min-height: 44px; padding-top: ${LINK_PADDING}; padding-bottom: ${LINK_PADDING}`;

/**
 * Escapes after the template is applied, so characters such as < or & in a translation appear as
 * text.
 */
const term = (key: TermKey, template = '{^term}') => escapeHTML(langTerm(key, template));

/** What a practice without a help text of its own shows: how to reach support, and where to read more. */
export function getDefaultHelpPage(phone: string): string {
  // The tel: link takes digits alone, "(555) 010-0199" becoming "5550100199", while the visible
  // text is formatted from the original phone.
  const number = phone.replace(/\D/g, '');
  return `
<div id="content-root">
  <div class="modal-title">${term('help')}</div>
  <div class="modal-desc" style="padding-bottom: ${PADDING}">${term('help_verbiage_description')}</div>
  <div class="row" style="padding-bottom: ${PADDING}">
    <a class="main-color" href="!!TICKET_URL!!" style="${LINK_STYLE}; justify-content: flex-end; padding-right: ${LINK_DISTANCE}; border-right: 1px solid {GREY03_COLOR}"><span class="icon icon-fal-fa-paper-plane"></span>&nbsp;<span style="text-align: left">${term('submit_ticket', '{^^term}')}</span></a>
    <a class="main-color" href="tel:${number}" style="${LINK_STYLE}; justify-content: flex-start; padding-left: ${LINK_DISTANCE}"><span class="icon icon-fal-fa-phone"></span>&nbsp;<span style="white-space: nowrap">${escapeHTML(formatPhoneNumber(phone))}</span></a>
  </div>
  <div style="padding-bottom: {DEFAULT_PADDING}">${term('like_to_know_more')}</div>
  <div class="row center" style="padding-bottom: {IF:MASTER_CONTEXT:==:MODAL:0:DEFAULT_PADDING}">
    <a class="button" href="!!KNOWLEDGEBASE_URL!!"><span class="button-text">${term('view_knowledgebase')}</span></a>
  </div>
</div>`;
}
