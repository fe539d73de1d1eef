// Insurance, payment cards and charging a visit.

export {};
