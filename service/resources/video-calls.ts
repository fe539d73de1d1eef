/*
 * Serves what surrounds a video visit: the details for joining its room, invitations to new rooms,
 * the arrival check before a call, and events that are acknowledged without being stored. The
 * arrival check spans two requests that share the `arrivals` table: the first adds a row and hands
 * out its id, the second writes the outcome onto that row, and later arrivals look for such a
 * success.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { code } from '../core/codes';
import { flag, number, required } from '../core/input';
import { missing, Refusal } from '../core/refusals';
import { reachable } from '../outbox';
import { phoneOf } from '../people';
import { assertStaff, participantOf, reachVisit } from '../rights';

const reach = ({ world, user, params }: Call) => reachVisit(world, user, params['id']);

/** Events that are only noted. */
const note = (call: Call) => {
  // The result is dropped on purpose: the call is made for its refusal, so that an event for a
  // visit the user can't reach doesn't get an OK.
  reach(call);
  return OK;
};

export const videoCallRoutes: Routes = {
  'GET v2 /visits/:id/get_video_session_info': ({ world, user, params }) => {
    const visit = reachVisit(world, user, params['id'], 'call');
    return {
      session: visit.obfuscated_id,
      token: world.rooms.issueToken(visit.obfuscated_id, participantOf(world, user, visit).id, user.id),
      api_key: 'local',
      legacy_video: false,
      provider_type: 'twilio',
    };
  },
  'PUT v2 /visits/:id/update_connection_id_by_token': note,
  'POST v2 /visits/:id/sip_start': (call) => {
    if (!phoneOf(call.world, reach(call).patient_id)) {
      throw new Refusal(422, 'The patient has no phone number.', 'unable-to-call-the-patient-right-now');
    }
    return OK;
  },
  'POST v4 /video_call': ({ user, data }) => {
    assertStaff(user, number(data['practiceId']));
    return { token: code(16) };
  },
  'POST v3 /express/create_room': (call) => {
    assertStaff(call.user, required(call.data, 'practice_id').practice_id);
    return { invite_url: reachable(call, `/ui/video/call/${code(16)}`) };
  },

  'PUT v3 /visits/:id/pretest': (call) => {
    const arrival = { visit_id: reach(call).id, user_id: call.user.id };
    const arrivals = call.world.own('arrivals');
    // Who has once come through the lobby of a visit goes straight to its call after a reload.
    const passed = arrivals.find(
      (one) =>
        one['success'] === true && one['visit_id'] === arrival.visit_id && one['user_id'] === arrival.user_id,
    );
    // The search above ran before this row is added, and the new row has no `success` until its
    // outcome is posted, so an arrival can't count as its own proof. A row is added even if the
    // lobby isn't required.
    return { required: !passed, arrivalId: arrivals.add(arrival).id };
  },
  'POST v3 /visits/:id/pretest/:arrivalID/outcome': ({ world, user, params, data }) => {
    const arrival = world.own('arrivals').get(params['arrivalID']);
    // An unknown id gives undefined here and fails the same comparison as somebody else's arrival,
    // so both get the same answer.
    if (arrival?.['user_id'] !== user.id) throw missing('This arrival');
    arrival['success'] = flag(data['success']);
    return OK;
  },

  'POST v3 /media_stats': () => OK,
  'POST v2 /visits/:id/record_network_quality': note,
  'PUT v2 /visits/:id/connect': note,
  // Any other name is an event of the call. Stands behind every route of its shape.
  'POST v2 /visits/:id/:event': note,
};
