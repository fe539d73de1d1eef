/** The values of the patient list's filter bar. */
export interface PatientFilters {
  status?: string | null;
  activity?: string | null;
  /** A text, or the id of a picked patient. */
  search?: string | null;
}

interface PatientFilterOptions {
  filters: PatientFilters;
  isCreatePatientFeatureEnabled?: boolean;
  isQuickEntryVisitsFeatureEnabled?: boolean;
}

/** The filters as the patient search takes them. A practice with quick-entry visits searches by the patient's id. */
export function getPatientFilters(options: PatientFilterOptions) {
  const { search, ...others } = options.filters;
  const { status, activity } = others;
  return {
    ...(options.isCreatePatientFeatureEnabled ? { status, activity } : others),
    ...(options.isQuickEntryVisitsFeatureEnabled ? { id: search } : { search }),
  };
}
