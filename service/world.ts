import { type Stored, Table } from './core/tables';
import type { Channels } from './realtime/channels';
import type {
  Account,
  Address,
  Attendee,
  ChatRecord,
  ChatSession,
  Membership,
  NotificationChannel,
  Pharmacy,
  Practice,
  Segment,
  User,
  Visit,
  VisitType,
} from './records';
import { belongsInRoom } from './rights';
import { Rooms } from './rooms/rooms';
import { Vault } from './vault/vault';

interface Session {
  userID: number;
  /** Milliseconds since the epoch. */
  expires: number;
  /** The only visit that it is for, when a link has opened it. */
  visitID?: number;
}

/** Everything the service knows. */
export class World {
  readonly users = new Table<User>(171);
  readonly accounts = new Table<Account>();
  readonly addresses = new Table<Address>(501);
  readonly pharmacies = new Table<Pharmacy>(801);
  readonly notificationChannels = new Table<NotificationChannel>(901);
  readonly practices = new Table<Practice>(12);
  readonly segments = new Table<Segment>(31);
  readonly visitTypes = new Table<VisitType>(41);
  readonly memberships = new Table<Membership>(61);
  readonly visits = new Table<Visit>(1001);
  readonly attendees = new Table<Attendee>(2001);
  readonly chatSessions = new Table<ChatSession>(3001);
  readonly chatRecords = new Table<ChatRecord>(3501);
  readonly sessions = new Map<string, Session>();
  readonly rooms: Rooms = new Rooms((grant) => belongsInRoom(this, grant));
  readonly vault = new Vault();
  /** Files that everybody may read who knows their address. */
  readonly openFiles = this.vault.create();
  /** Small tables that one resource has to itself, by that resource's name. */
  readonly #own = new Map<string, Table<Stored>>();

  constructor(readonly channels: Channels) {}

  own<T extends Stored>(name: string): Table<T> {
    const table = this.#own.get(name) ?? new Table<Stored>();
    this.#own.set(name, table);
    return table as Table<T>;
  }
}
