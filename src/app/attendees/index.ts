// Inviting guests to a visit, and their way in.

export {};
