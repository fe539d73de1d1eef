// The waiting lists and personal views.

export {};
