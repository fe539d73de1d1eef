import { expect, test } from 'vitest';
import { ConfigManager } from '.';

test('gives one record until something changes, with what the application adds over the environment', () => {
  const manager = new ConfigManager('beta');
  const before = manager.getConfig();
  expect(manager.getConfig()).toBe(before);
  manager.updateConfig({ navigation: { flow: 'auth', page: 'LoginPage' }, environment: 'other' });
  manager.updateConfig({ navigation: { page: 'MFAPage' } });
  expect(manager.getConfig()).toMatchObject({
    navigation: { flow: 'auth', page: 'MFAPage' },
    environment: 'beta',
    services: before.services,
  });
});

test('forgets a person whose record is replaced', () => {
  const manager = new ConfigManager();
  manager.updateConfig({ currentUser: { email: 'ann@example.test', age: 40 } });
  manager.setEntries({ currentUser: { age: 0 } });
  expect(manager.getConfig()['currentUser']).toEqual({ age: 0 });
});

test('starts with the build, which is local here, and stays there when an environment is unknown', () => {
  const manager = new ConfigManager();
  expect(manager.configEnvironment()).toBe('devtest');
  expect(manager.configEnvironment('__proto__')).toBeUndefined();
  expect(manager.getConfig().webUI).toEqual({ pages: ['ChoosePatientPage', 'VisitConfirmationPage'] });
  expect(manager.configEnvironment('acceptance')?.services?.pusher?.cluster).toBe('mt1');
  expect(manager.getConfig().webUI).toBeUndefined();
  expect(JSON.stringify(manager)).toBe('{}');
});
