// Prescribing, and choosing a pharmacy.

export {};
