// The call: its session, lobby, screen and tiles.

export {};
