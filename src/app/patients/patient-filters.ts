interface PatientFilterOptions {
  /** The values of the patient list's filter bar. */
  filters: { status?: string; activity?: string; search?: string };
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
