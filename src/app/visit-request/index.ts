// The patient's home, the request for a visit, and the survey.

export {};
