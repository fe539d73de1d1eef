export * from './age';
export * from './contact';
export * from './health-record';
export * from './names';
export * from './pronoun';
export * from './relations';
