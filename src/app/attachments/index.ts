// A visit's files.

export {};
