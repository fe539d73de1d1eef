import type { ReactElement } from 'react';
import { parseHTML } from '@/framework';
import { noe } from '@/utils';
import { CheckBoxField } from '../fields/check-box-field/check-box-field';
import { VerbiageView, type VerbiageViewProps } from '../verbiage-view/verbiage-view';

/** Terms that a person accepts by a tick: a text or HTML, and what is said while they are not accepted. */
interface TOSAgreement {
  terms?: string | null;
  validateMessage?: string | null;
}

type Agreements = TOSAgreement | readonly (TOSAgreement | null | undefined)[] | null | undefined;

const DEFAULT_MESSAGE = 'You must accept the terms of use';

/** The agreements that have terms. The messages are written as a field's `validate` takes them. */
export function buildTOSAgreements(agreements: Agreements) {
  return [agreements].flat().flatMap((agreement) => {
    const { terms, validateMessage } = (agreement ?? {}) as TOSAgreement;
    if (!terms || noe(terms)) return [];
    return [{ terms, validateMessage: (validateMessage || DEFAULT_MESSAGE).replace(/[,)]/g, '\\$&') }];
  });
}

/** A box to tick for each agreement, the fields "tos0", "tos1" …; nothing when there is none. */
export function buildTOSAgreementsComponents(
  agreements: Agreements,
  theme?: string,
  fieldProps?: object,
  verbiageProps?: Partial<VerbiageViewProps>,
): ReactElement[] | undefined {
  const fields = buildTOSAgreements(agreements).map(({ terms, validateMessage }, index) => (
    <CheckBoxField
      theme={theme}
      {...fieldProps}
      key={terms}
      field={`tos${index}`}
      testID={`tos${index}`}
      // biome-ignore lint/performance/useDomNodeTextContent: this is our own tree, not the page's
      accessibilityLabel={parseHTML(terms).innerText}
      validate={`required(message:${validateMessage}),truthy(message:${validateMessage})`}
    >
      <VerbiageView {...verbiageProps} theme={theme} verbiage={terms} autoHeight />
    </CheckBoxField>
  ));
  return fields.length > 0 ? fields : undefined;
}

export const buildPlainTOSAgreements = (agreements: Agreements): string =>
  buildTOSAgreements(agreements)
    .map(({ terms }) => terms)
    .join('; ');
