// A visit's text chat.

export {};
