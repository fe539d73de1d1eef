/*
 * Keeps the weekly schedule of providers and works out the times at which a visit can be booked. A
 * block is stored once, even if it repeats, and occurrences unfolds it into actual times whenever
 * an overlap or a free time is sought. Saving goes from finding the provider, through the right to
 * keep the schedule, to the checks of time and overlap, and only then to the table. Older and
 * newer routes differ in where they carry the provider and the block, but share saveBlock and
 * removeBlock.
 */
import moment, { type Moment } from 'moment-timezone';
import { type Call, OK, type Routes } from '../core/calls';
import { flag, list, number, record, required, text } from '../core/input';
import { invalid, Refusal } from '../core/refusals';
import type { Fields, Stored } from '../core/tables';
import { tellPractice } from '../realtime/announce';
import type { User } from '../records';
import { isProvider, worksAt } from '../rights';
import { isTaken } from '../visits/times';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const WEEK = 7 * DAY;
const DATE = 'YYYY-MM-DD';
/**
 * Begins with Sunday because getUTCDay counts from there: "2030-01-07" gives 1, which is "mon".
 */
const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

/** A stretch of a provider's week. Its times are texts with their offset, "2030-01-07T09:00:00-05:00". */
interface Block extends Stored {
  user_id: number;
  begin_datetime: string;
  end_datetime: string;
  /**
   * Means being on call, while schedulable means open for appointments. A block can be both.
   */
  available: boolean;
  schedulable: boolean;
  repeat: boolean;
  /**
   * Days as "YYYY-MM-DD" on which a series does not take place, read on the series' own clock.
   */
  exceptions: string[];
  /**
   * The last day on which an occurrence may begin, itself included; null for a block that does not
   * repeat.
   */
  extrapolated_end_at: string | null;
}

const blocksOf = ({ world }: Call, provider: User) =>
  world.own<Block>('schedule_blocks').where(({ user_id }) => user_id === provider.id);

/**
 * Takes the provider from the path if it is there, else from calendar_block. Someone who is no
 * provider, or not at this practice, gets the same refusal as an unknown id.
 */
function reachProvider({ world, params, data }: Call): User {
  const id = params['providerID'] ?? record(data['calendar_block'])['user_id'];
  const provider = world.users.get(id);
  if (!provider || !isProvider(provider) || !provider.practice_ids.includes(Number(params['id']))) {
    throw new Refusal(422, 'practice-member-not-found');
  }
  return provider;
}

/** Providers keep their own schedule. Owners keep everybody's, and so do all staff where the practice lets them. */
function assertKeeps({ world, user, params }: Call, provider: User): void {
  const isOpen = world.practices.get(params['id'])?.['allow_availability_provider_search'] === true;
  const isOwner = user.roles.some((one) => one.role === 'owner' && one.practice_id === Number(params['id']));
  const keeps = isOpen || isOwner || user.id === provider.id;
  // Working at the practice is needed in every case, even for an owner or for one's own schedule.
  if (!keeps || !worksAt(user, params['id'])) throw new Refusal(403, 'forbidden');
}

/** A time on the clock that a series keeps: the practice's, else the provider's, else the one it was written in. */
function onOwnClock({ world, params }: Call, block: Pick<Block, 'user_id'>, time: string): Moment {
  const zone = text(
    world.practices.get(params['id'])?.['timezone'] ?? world.users.get(block.user_id)?.timezone,
  );
  // In a named zone a block at 09:00 stays at 09:00 when the clocks change. Without a known zone,
  // parseZone keeps the offset written in the text, which is the same all year.
  return moment.tz.zone(zone) ? moment.tz(time, zone) : moment.parseZone(time);
}

/** The times at which a block takes place between two moments. An end at 23:59:59 reaches to midnight. */
function occurrences(call: Call, block: Block, from: number, until: number): [number, number][] {
  const begin = onOwnClock(call, block, block.begin_datetime);
  const end = onOwnClock(call, block, block.end_datetime);
  // Days are compared as texts. "~" sorts after every digit, so a block without a last day is not
  // cut off.
  const lastDay = block.extrapolated_end_at?.slice(0, 10) ?? '~';
  const found: [number, number][] = [];
  // Skips the weeks that ended before the period. If it begins three and a half weeks after the
  // first end, counting starts at week 3, and the test of stop below drops that one.
  const first = block.repeat ? Math.max(0, Math.floor((from - +end) / WEEK)) : 0;
  for (let week = first; block.repeat || week === 0; week += 1) {
    // Adding to a moment changes it, hence the clone. Weeks are added on the clock of the zone,
    // not as fixed milliseconds.
    const start = begin.clone().add(week, 'weeks');
    const day = start.format(DATE);
    // Starts only grow, so the first one too late ends the search. This is also what ends the loop
    // for a repeating block.
    if (+start >= until || day > lastDay) break;
    // Rounds up to a full minute: 23:59:59 becomes midnight, while 17:00:00 stays.
    const stop = Math.ceil(+end.clone().add(week, 'weeks') / MINUTE) * MINUTE;
    if (stop > from && !block.exceptions.includes(day)) found.push([+start, stop]);
  }
  return found;
}

/**
 * With known the block is changed, without it a new one is added. Nothing is written until all
 * checks have passed.
 */
function saveBlock(call: Call, sent: Fields, known: Block | undefined): Block {
  const provider = reachProvider(call);
  assertKeeps(call, provider);
  const { date, begin_time, end_time, offset } = sent;
  // Date, time and offset are joined: "2030-01-07", "09:00:00" and "-05:00" give
  // "2030-01-07T09:00:00-05:00". Without an offset the time is taken as UTC. As sent is spread
  // last, a begin_datetime in the request wins over the joined one.
  const { begin_datetime, end_datetime } = required(
    date && begin_time
      ? {
          begin_datetime: `${date}T${begin_time}${offset ?? 'Z'}`,
          end_datetime: `${date}T${end_time}${offset ?? 'Z'}`,
          ...sent,
        }
      : sent,
    'begin_datetime',
    'end_datetime',
  );
  const [begin, end] = [Date.parse(begin_datetime), Date.parse(end_datetime)];
  // Written as a negation so that a time that cannot be parsed is refused too, since NaN is not
  // less than anything.
  if (!(begin < end)) throw invalid('The time must end after it begins.');
  // Later members win: the request overrides the known block, and the derived ones override both.
  // The id is emptied so that one in the request has no effect. The three flags are read from the
  // request alone, so a change has to send them again. A series without a last day ends 52 weeks
  // after it begins.
  const block = {
    ...known,
    ...sent,
    id: undefined,
    user_id: provider.id,
    begin_datetime,
    end_datetime,
    date: begin_datetime.slice(0, 10),
    begin_time: begin_datetime.slice(11, 19),
    end_time: end_datetime.slice(11, 19),
    day: WEEKDAYS[new Date(begin_datetime.slice(0, 10)).getUTCDay()],
    available: flag(sent['available']),
    schedulable: flag(sent['schedulable']),
    repeat: flag(sent['repeat']),
    exceptions: list(sent['exceptions'] ?? known?.exceptions).map(text),
    extrapolated_end_at: flag(sent['repeat'])
      ? text(sent['extrapolated_end_at'] ?? known?.extrapolated_end_at) ||
        moment(begin).add(52, 'weeks').format(DATE)
      : null,
    integration: null,
  };
  // A time can hold one block for being on call and one for appointments.
  const overlaps = blocksOf(call, provider).some(
    (other) =>
      other.id !== known?.id &&
      ((other.available && block.available) || (other.schedulable && block.schedulable)) &&
      occurrences(call, other, begin, end).length > 0,
  );
  // Blocks that merely touch pass: one until 12:00 and one from 12:00 share no time. The block
  // being changed is not compared with itself.
  if (overlaps) throw new Refusal(422, 'overlapping with another time');
  // A known block is changed in place and gets its id back, which the assignment has just emptied.
  const saved = known
    ? Object.assign(known, block, { id: known.id })
    : call.world.own<Block>('schedule_blocks').add(block);
  tellPractice(call.world, Number(call.params['id']), 'providerSchedulabilityUpdate', {});
  return saved;
}

/**
 * The right is checked against the provider the block belongs to, whatever provider the request
 * names.
 */
function reachBlock(call: Call): Block {
  const block = call.world.own<Block>('schedule_blocks').get(call.params['blockID']);
  const provider = call.world.users.get(block?.user_id);
  if (!block || !provider) throw new Refusal(404, 'unable-to-find-block');
  assertKeeps(call, provider);
  return block;
}

function removeBlock(call: Call) {
  const block = reachBlock(call);
  // The starting day is looked at first and ends the series a day earlier: "2030-02-04" sets the
  // last day to "2030-02-03". Next comes a single occurrence, which is added to the exceptions.
  // With neither, the whole block goes.
  const { only_this_occurrence, date_to_remove, date_to_remove_from } = call.data;
  if (date_to_remove_from)
    block.extrapolated_end_at = moment.utc(text(date_to_remove_from)).subtract(1, 'day').format(DATE);
  else if (flag(only_this_occurrence)) block.exceptions.push(text(date_to_remove).slice(0, 10));
  else call.world.own('schedule_blocks').remove(block.id);
  return OK;
}

const V2 = '/practices/:id/members/:providerID/schedule_blocks';
const V3 = '/practices/:id/calendar_blocks';

export const scheduleRoutes: Routes = {
  'POST v2 /practices/:id/members/:providerID/toggle_availability': (call) => {
    const provider = reachProvider(call);
    assertKeeps(call, provider);
    // Any value other than "available" switches the provider off.
    const is_available = call.data['availability'] === 'available';
    provider.is_available = is_available;
    // Who is on call is so at each of their practices.
    for (const practice_id of provider.practice_ids) {
      const change = { physician_id: provider.id, is_available, practice_id };
      tellPractice(call.world, practice_id, 'providerAvailabilityChanged', change);
    }
    return OK;
  },

  'GET v2 /practices/:id/members/:providerID/appointment_times': (call) => {
    const { world, data } = call;
    const provider = reachProvider(call);
    const from = Date.parse(text(data['begin_date']));
    if (Number.isNaN(from)) throw invalid('The first day could not be read.');
    // Covers 30 days unless told otherwise and at most 62, which bounds the work below.
    const until = from + Math.min(number(data['number_of_days']) ?? 30, 62) * DAY;
    // The lower limit of 5 also keeps the loop over times moving, as a length of zero would never
    // advance it.
    const minutes = Math.max(5, number(data['visit_duration']) ?? 15);
    const moved = world.visits.get(data['reschedule_visit_id']);
    // Two blocks can offer the same moment, and the set keeps it once.
    const times = new Set<number>();
    for (const block of blocksOf(call, provider).filter(({ schedulable }) => schedulable)) {
      for (const [begin, end] of occurrences(call, block, from, until)) {
        // Times are counted from the start of the block and must fit in whole: 09:00 to 10:00 with
        // 25 minutes gives 09:00 and 09:25, since 09:50 would run past the end.
        for (let time = begin; time + minutes * MINUTE <= end; time += minutes * MINUTE) {
          // An occurrence can begin before the period or reach beyond it, so each time is tested
          // again, and past ones are left out.
          const open = time >= from && time < until && time > Date.now();
          if (open && !isTaken(world, provider.id, time, minutes, moved)) times.add(time);
        }
      }
    }
    return {
      times: [...times].sort((one, other) => one - other).map((time) => new Date(time).toISOString()),
    };
  },

  'GET v3 /practices/:id/providers/:providerID/schedule_blocks': (call) => ({
    schedule_blocks: blocksOf(call, reachProvider(call)),
    unschedulable_blocks: [],
  }),
  [`POST v3 ${V3}`]: (call) => ({
    schedule_block_id: saveBlock(call, record(call.data['calendar_block']), undefined).id,
  }),
  [`PUT v3 ${V3}/:blockID`]: (call) => {
    // reachBlock runs first, as an argument, so the user must be allowed to keep the block's
    // present provider as well as the one saveBlock finds in the request.
    saveBlock(call, record(call.data['calendar_block']), reachBlock(call));
    return OK;
  },
  [`DELETE v3 ${V3}/:blockID`]: removeBlock,
  // Here the provider comes from the path and the block from schedule_block, while the newer
  // routes read both from calendar_block.
  [`POST v2 ${V2}`]: (call) => ({
    schedule_block_id: saveBlock(call, record(call.data['schedule_block']), undefined).id,
  }),
  [`PUT v2 ${V2}/:blockID`]: (call) => {
    saveBlock(call, record(call.data['schedule_block']), reachBlock(call));
    return OK;
  },
  [`DELETE v2 ${V2}/:blockID`]: removeBlock,
};
