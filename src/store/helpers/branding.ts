import { get, noe } from '@/utils';

const HANDLES = [
  'APPLICATION.practiceHandle',
  'APPLICATION.practiceID',
  'PRACTICE_HANDLE',
  'application.practiceHandle',
  'practiceHandle',
  'practiceID',
  'practiceId',
];

/** The handle of the practice that a branding record belongs to. */
export const getPracticeHandleFromBranding = (branding: unknown) =>
  HANDLES.map((path) => get<string>(branding, path)).find((handle) => !noe(handle));
