import { DEFAULT_SUPPORT_NUMBER } from '@/utils';

/** What the texts say of the operator of the service. */
export const SUPPORT_PHONE = DEFAULT_SUPPORT_NUMBER;
export const SUPPORT_EMAIL = 'support@rareze.example';
export const SOCIAL_MEDIA_HANDLE = '@Rareze';
export const WEBSITE = 'https://www.rareze.example';
const DOCUMENT_HOST = 'https://app.rareze.example';
const DOCUMENT_VIEWER = 'https://documents.rareze.example/view';

/** Where a practice's own terms of use can be read. */
export function practiceTermsAddress(handle: string): string {
  const file = `${DOCUMENT_HOST}/documents/Rareze/practice-terms/master/${encodeURIComponent(handle)}/terms.md?download`;
  return `${DOCUMENT_VIEWER}?url=${encodeURIComponent(file)}`;
}
