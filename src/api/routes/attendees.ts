/*
 * Builds the requests by which people are invited to a visit, join it, are let in or refused, and
 * are removed. A guest's path runs from reading the invitation by its token, through joining, to
 * asking for permission; those three routes are sent without authorization, and the others leave
 * that setting out. Reading the attendees takes two requests, since the participants are fetched
 * as well and combined with the answer. The address and API_VERSION go together and differ from
 * route to route, so one should not be changed without the other.
 */
import { answers, type ID, mainRoute, path } from '../engines';
import { mutateFastJSONResponse, mutateParticipantsResponse } from '../normalise';
import { withRecords } from './with-records';

/**
 * The id in attendeeID is not of the same kind for all users of this type: some routes take the
 * user's id instead, as noted on them.
 */
interface AttendeeProps {
  visitID: ID;
  attendeeID: ID;
}

/** A link by which anybody can ask to join. */
export const getVisitShareableLink = mainRoute({
  require: ['visitID', 'clientURL'],
  request: ({ visitID, clientURL }: { visitID: ID; clientURL: string }) => ({
    method: 'POST',
    url: path`/visits_room/${visitID}/share`,
    API_VERSION: 4,
    data: { client_url: clientURL },
  }),
  mutator: answers<{ data?: { visit_link?: string } }>(),
});

export const inviteVisitAttendee = mainRoute({
  require: ['visitID', 'kind', 'target'],
  /** `kind` is "email", "sms" or "voice", `target` the address or number. */
  request: ({ visitID, kind, target }: { visitID: ID; kind: string; target: string }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/attendees`,
    API_VERSION: 3,
    data: { kind, target },
  }),
});

export const notifyAttendee = mainRoute({
  require: ['visitID', 'attendeeID'],
  // clientURL is not in require, so a notification can be asked for without it, whereas
  // getVisitShareableLink insists on it.
  request: ({ visitID, attendeeID, clientURL }: AttendeeProps & { clientURL?: string | null }) => ({
    method: 'POST',
    url: path`/visits_room/${visitID}/attendees/${attendeeID}/notify`,
    API_VERSION: 4,
    data: { client_url: clientURL },
  }),
});

/**
 * Each member is optional, so a caller has to check visit_id and membership_id before passing them
 * on.
 */
interface Invitation {
  success?: boolean;
  membership_id?: number;
  visit_id?: number;
  token?: string;
  /** As base64. */
  email?: string;
}

/** Reads an invitation by the token in its link. */
export const authorizeVisitAttendeeUser = mainRoute({
  require: ['token'],
  // The token stands in the path where the other visits_room routes have the visit's id, so the
  // caller needs neither that id nor a session.
  request: ({ token, email }: { token: string; email?: string | null }) => ({
    method: 'POST',
    url: path`/visits_room/${token}/authorize`,
    API_VERSION: 4,
    needsAuthorization: false,
    data: { email },
  }),
  mutator: answers<{ data?: Invitation }>(),
});

interface JoinProps extends AttendeeProps {
  email: string;
  firstName?: string | null;
  lastName?: string | null;
  /** The invitation's. */
  token?: string | null;
  password?: string | null;
  verifyUser?: boolean | null;
  /** With three s: the name that callers use. */
  requestPermisssion?: boolean | null;
}

interface Joined {
  /** "allowed" or "waiting_for_permission". */
  status?: string;
  /**
   * May carry a session token, which this route only passes on; keeping it is left to the caller.
   */
  user?: { id: number; creator_user_id?: number | null; secure_authentication_token?: string | null };
}

export const joinVisitAttendee = mainRoute({
  require: ['visitID', 'attendeeID', 'email'],
  request: (props: JoinProps) => ({
    method: 'POST',
    url: path`/visits/${props.visitID}/attendees/${props.attendeeID}/join`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: {
      first_name: props.firstName,
      last_name: props.lastName,
      email: props.email,
      token: props.token,
      password: props.password,
      verify_attendee: props.verifyUser,
      request_permission: props.requestPermisssion,
    },
  }),
  mutator: answers<Joined>(),
});

/**
 * Named as in Invitation, unlike the camelCase props of the other routes here, so its values can
 * be handed over under the same names once they are known to be present.
 */
interface RequestPermissionProps {
  visit_id: ID;
  membership_id: ID;
  token: string;
}

export const requestPermissionAttendee = mainRoute({
  require: ['visit_id', 'membership_id', 'token'],
  // membership_id goes out twice: in the path as the attendee, and in the body as id.
  request: ({ visit_id, membership_id, token }: RequestPermissionProps) => ({
    method: 'POST',
    url: path`/visits/${visit_id}/attendees/${membership_id}/request_permission`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: { id: membership_id, token },
  }),
});

export const allowVisitAttendee = mainRoute({
  require: ['visitID', 'attendeeID'],
  request: ({ visitID, attendeeID, attendeeAgent }: AttendeeProps & { attendeeAgent?: unknown }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/attendees/${attendeeID}/allow`,
    API_VERSION: 3,
    data: { attendee_agent: attendeeAgent },
  }),
});

/** Here `attendeeID` is the id of the user. */
export const removeVisitAttendee = mainRoute({
  require: ['visitID', 'attendeeID'],
  request: ({ visitID, attendeeID, connectionID }: AttendeeProps & { connectionID?: ID | null }) => ({
    method: 'DELETE',
    url: path`/visits/${visitID}/attendees/${attendeeID}`,
    API_VERSION: 3,
    data: { video_provider_connection_id: connectionID },
  }),
});

/** The attendees, with the records of everybody who takes part. */
export const getVisitAttendees = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({ url: path`/visits/${visitID}/attendees`, API_VERSION: 3 }),
  mutator: mutateFastJSONResponse,
  // Runs on what the mutator made and waits for a second request, so the answer comes only after
  // both. Nothing is caught here: if the participants cannot be read, this step fails too.
  // getVisitParticipants is declared further down, which works because it is looked up only when
  // this runs, after the module has loaded.
  async beforeSuccess({ data, meta }, route) {
    const { visitID } = route.props;
    return withRecords({ data, meta }, await route.call(getVisitParticipants, { visitID }));
  },
});

export const getVisitParticipants = mainRoute({
  require: ['visitID'],
  // getVisitAttendees builds on this route's answer too, so a change to the mutator reaches both.
  request: ({ visitID }: { visitID: ID }) => ({ url: path`/visits/${visitID}/participants`, API_VERSION: 3 }),
  mutator: mutateParticipantsResponse,
});

export const denyAttendee = mainRoute({
  require: ['visitID', 'attendeeID'],
  request: ({ visitID, attendeeID }: AttendeeProps) => ({
    method: 'POST',
    url: path`/visits/${visitID}/deny_attendee`,
    data: { attendee_id: attendeeID },
  }),
});

export const permitAttendee = mainRoute({
  require: ['visitID', 'attendeeID'],
  // Unlike allowVisitAttendee, this names the attendee in the body and not in the path, and sets
  // no API_VERSION.
  request: ({ visitID, attendeeID }: AttendeeProps) => ({
    method: 'POST',
    url: path`/visits/${visitID}/permit_attendee`,
    data: { attendee_id: attendeeID },
  }),
});

/** Here `attendeeID` is the id of the user. */
export const getAttendeeInfo = mainRoute({
  require: ['visitID', 'attendeeID'],
  // A user id of 7 is sent as user_id: 7. The answer's attendee.id is a separate member from
  // attendee.user_id, so this is a way from a user to the attendee's own id.
  request: ({ visitID, attendeeID }: AttendeeProps) => ({
    url: path`/visits/${visitID}/attendee_for_visit`,
    data: { user_id: attendeeID },
  }),
  mutator: answers<{ attendee?: { id: number; visit_id: number; user_id: number; status: string } }>(),
});
