// The practice's patient list, their profiles, and the front desk.

export {};
