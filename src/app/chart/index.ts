// The visit's chart, and the patient's health history.

export {};
