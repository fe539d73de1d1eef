/*
 * Pins down how fillTemplate reads marks and braces, and which fields toTemplateData lets through.
 * The data is built from a real theme, whose DEFAULT_PADDING of 24 is behind the expected numbers.
 */
import { expect, it, vi } from 'vitest';
import { Theme } from '@/framework';
import { getTemplateFunctions, toTemplateData } from './template-functions';
import { fillTemplate } from './verbiage-template';

const theme = new Theme({}, { platform: 'android' }).getThemeProperties();
const data = { ...theme, MASTER_CONTEXT: 'PAGE', ...getTemplateFunctions(theme) };
/**
 * HOSTILE holds markup, braces and a mark, to show that a filled-in value is escaped and not read
 * again.
 */
const names = { NAME: 'Ada', HOSTILE: '<b>{MAIN_COLOR}</b> & "!!NAME!!"', COUNT: 0 };

// Traced: 24 * 0.2083 = 4.9992, which rounds to 5. Braces around text with a space inside, as in a
// CSS rule, are left alone.
it.each([
  ['Hello !!NAME!!, !!OTHER!!!!COUNT!!.', 'Hello Ada, .'],
  ['!! !! and !!NAME-!!', '!! !! and !!NAME-!!'],
  ['!!HOSTILE!!', '&#60;b&#62;{MAIN_COLOR}&#60;/b&#62; &#38; &#34;!!NAME!!&#34;'],
  ['{UPPER:!!NAME!!}', 'ADA'],
  ['{ADD:DEFAULT_PADDING:-5}px { MAIN_COLOR }', `19px ${theme.MAIN_COLOR}`],
  ['{ROUND:{MUL:DEFAULT_PADDING:0.2083}}', '5'],
  ['{IF:MASTER_CONTEXT:==:MODAL:0:DEFAULT_PADDING}', '24'],
  ['{IF:{ADD:1:1}:==:2:yes:no} {IF:3:>=:4:yes:no} {IF:3:~:3:yes:no}', 'yes no no'],
  ['{CAPITALIZE:{LOWER:GENERAL}}', 'General'],
  ['p{ color: red } p { }', 'p{ color: red } p { }'],
  ['{24px} {UNKNOWN}', '24px UNKNOWN'],
])('%s reads %s', (text, result) => {
  expect(fillTemplate(text, names, data)).toBe(result);
});

it('marks what it does not know how to compute', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Without spaces the rule looks like a call of color, and the error mark is escaped like any
  // other result.
  expect(fillTemplate('p{color:red}', {}, data)).toBe('p&#39;&#60;ERROR&#62;&#39;');
  expect(warn.mock.lastCall![0]).toMatch(/Invalid command .*: color$/);
});

it('gives texts the plain fields of a record, and none that is secret', () => {
  const user = {
    first_name: 'Ada',
    age: 30,
    is_dependent: true,
    balance: 0,
    active: false,
    city: ' ',
    address: { city: 'Rome' },
    authentication_token: 't',
    vault_access_token: 'v',
    vault_id: 'v',
    password: 'p',
  };
  // The first two sources both come to USER_FIRST_NAME, and the later one wins.
  const sources = [
    { prefix: '', value: { user_first_name: 'Ben', note: 'n' } },
    { prefix: 'user_', value: user },
    { prefix: 'practice_', value: undefined },
  ];
  expect(toTemplateData(sources)).toEqual({
    USER_FIRST_NAME: 'Ada',
    NOTE: 'n',
    USER_AGE: 30,
    USER_IS_DEPENDENT: true,
  });
});
