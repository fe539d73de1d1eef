import { OK, open, type Routes } from '../core/calls';

/** The services that only have to answer: updates, alerts and fault reports. */
export const smallServiceRoutes: Routes = {
  'GET root /ota/update_check': open(() => ({ is_available: false })),
  'GET root /alerts/rareze-alerts.json': open(({ world }) => Response.json(world.own('system_alerts').all())),
  'POST v3 /projects/:id/notices': open(() => OK),
};
