// The service has a newer build than the one that is open in the browser.
import { expect, test } from 'vitest';
import { runFreshApplication } from './fixture';
import { enter, goTo } from './shortcuts';

const application = await runFreshApplication();

test('whoever needs a file that went with the old build finds themselves on the same page of the new one', async () => {
  const patient = await enter(application, 'patient');
  await patient.reaches('UpcomingVisitPage');
  // Now the service has other files. The application gets them when it starts afresh.
  let isAfresh = false;
  await patient.page.route('**/assets/map-view-*.js', (route) =>
    isAfresh ? route.continue() : route.fulfill({ status: 404 }),
  );
  await patient.page.route(
    (url) => url.pathname === '/',
    (route) => {
      isAfresh ||= route.request().isNavigationRequest();
      return isAfresh
        ? route.continue()
        : route.fulfill({ contentType: 'text/html', body: '<title>New</title>' });
    },
  );
  // The page that asks goes with the restart.
  await Promise.all([
    patient.page.waitForEvent('load'),
    goTo(patient, 'account', 'PharmacySearchPage').catch(() => undefined),
  ]);
  await patient.reaches('PharmacySearchPage');
  await patient.finds('pharmacyMap');
  expect(await patient.page.evaluate(() => app.state.masterUser?.email)).toBe('patient@example.test');
});
