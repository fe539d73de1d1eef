/*
 * Checks which addresses may leave the application, in what form they go out, and which link it
 * says it was started with. After platformForTests.use, openURL notes an address in acts instead
 * of opening it, so the tests compare those records. The reset after each test also drops the
 * remembered starting link.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { links, openAppStoreForMimeTypeSupport, platformForTests, share } from '.';

afterEach(platformForTests.reset);

describe('links out', () => {
  it.each(['javascript:alert(1)', ' JavaScript:alert(1)', 'data:text/html,x', 'file:///etc/passwd', '/path'])(
    'refuses %s',
    async (url) => {
      platformForTests.use();
      await expect(links.openURL(url)).rejects.toThrow("can't be opened");
      // The scheme is checked before anything is noted, so a refusal leaves no record; "/path" is
      // refused because it has no scheme at all.
      expect(platformForTests.acts).toEqual([]);
    },
  );

  it('opens an address that is written without "https://"', async () => {
    platformForTests.use();
    await links.openURL('www.clinic.test/hours');
    expect(platformForTests.acts).toEqual([{ kind: 'open', url: 'https://www.clinic.test/hours' }]);
  });

  it('shares with one target, writes out every character, and finds a viewer in the store', async () => {
    platformForTests.use();
    await share({ social: 'email', subject: 'A & B', message: 'Good?', url: 'https://clinic.test/?a=1' });
    await openAppStoreForMimeTypeSupport('application/pdf', 'pdf');
    expect(platformForTests.acts).toEqual([
      {
        kind: 'open',
        url: 'mailto:?subject=A%20%26%20B&body=Good%3F%0A%0Ahttps%3A%2F%2Fclinic.test%2F%3Fa%3D1',
      },
      { kind: 'open', url: 'market://search?q=pdf%20viewer&c=apps' },
    ]);
    // No pattern in VIEWERS matches this type, so it rejects before an address is put together.
    await expect(openAppStoreForMimeTypeSupport('chemical/x-pdb', 'pdb')).rejects.toMatchObject({
      unknownAppForSupport: true,
    });
  });
});

// Letters are dialled as on a keypad, GET-CARE as 438-2273. An extension follows a comma, while a
// second number or opening hours are left out.
it.each([
  ['+1 (800) 555-1234', '+18005551234'],
  ['(800) 555-1234 ext. 204', '8005551234,204'],
  ['8005551234x204', '8005551234,204'],
  ['(800) 555-1234 or (207) 555-0100', '8005551234'],
  ['(800) 555-1234 (24/7)', '8005551234'],
  ['1 800 555-1234 24 hours', '18005551234'],
  ['1-800-GET-CARE', '18004382273'],
  ['Tel: 800-555-1234.', '8005551234'],
  ['911 for an emergency', '911'],
])('to call %s it dials %s', async (phone, dialled) => {
  platformForTests.use();
  await links.callNumber(phone);
  expect(platformForTests.acts).toEqual([{ kind: 'open', url: `tel:${dialled}` }]);
});

it.each([
  ['https://clinic.test/?view=desktop', undefined],
  ['https://clinic.test/r/clinic/account?a=1', 'https://clinic.test/r/clinic/account?a=1'],
  ['https://clinic.test/?link=rareze%3A%2F%2Fnavigate%3Fflow%3Daccount', 'rareze://navigate?flow=account'],
  ['http://localhost:8080/r?command=launch', 'https://localhost:8080/r?command=launch'],
])('started at %s, the link is %s', async (address, link) => {
  // The first answer of getInitialURL is kept, so each row needs the reset before it to have its
  // own address read.
  platformForTests.use({ address });
  expect(await links.getInitialURL()).toBe(link);
});
