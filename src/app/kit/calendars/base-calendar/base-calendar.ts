import moment, { type Moment, type MomentInput, type unitOfTime } from 'moment-timezone';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { getOrMake } from '@/utils';
import { buildMonthGrid, type MonthGrid } from './month-grid';

const MODE = { DAY: 0, WEEK: 1, MONTH: 2 } as const;
export type CalendarMode = (typeof MODE)[keyof typeof MODE];

/** How far one step leads in each mode. */
const STEPS = ['day', 'week', 'month'] as const;

export interface BaseCalendarProps {
  date?: Moment | number | string | null;
  /** The instant that counts as the present; by default the device's clock. */
  now?: Moment;
  /** Told of every step. */
  onRangeChange?: Handler<[date: Moment]>;
  onPrevMonth?: Handler<[date: Moment]>;
  onNextMonth?: Handler<[date: Moment]>;
}

interface BaseCalendarState {
  mode: CalendarMode;
  /** Its day, week or month is the one that shows. */
  date: Moment;
}

/** What all calendars share: the date in focus, steps back and forth, and the grid of a month. It draws nothing. */
export const BaseCalendar = componentFactory(
  'BaseCalendar',
  ({ Parent }) =>
    class BaseCalendar extends Parent<BaseCalendarProps, BaseCalendarState> {
      static readonly MODE = MODE;

      readonly MODE = MODE;
      readonly monthCache = new Map<string, MonthGrid>();
      readonly sevenDays = [0, 1, 2, 3, 4, 5, 6];
      /** In UTC every hour exists, whatever daylight saving does. */
      readonly twentyFourHours = Array.from({ length: 24 }, (_, h) => ({
        h,
        text: moment.utc().hour(h).minute(0).format('LT'),
      }));

      override resolveState(context: ResolveContext<BaseCalendarProps>): Values {
        return this.own(super.resolveState(context), context.initial && { mode: MODE.WEEK, date: moment() });
      }

      setDate(value: MomentInput): void {
        this.setState({ date: moment(value) });
        this.callProvidedCallback('onRangeChange', [moment(value)]);
      }

      _step(count: number, unit: unitOfTime.Base): Moment {
        const date = this.state.date.clone().add(count, unit);
        this.setDate(date);
        return date;
      }

      onPrev(): void {
        this._step(-1, STEPS[this.state.mode]);
      }

      onNext(): void {
        this._step(1, STEPS[this.state.mode]);
      }

      onPrevMonth(): void {
        this.callProvidedCallback('onPrevMonth', [this._step(-1, 'month')]);
      }

      onNextMonth(): void {
        this.callProvidedCallback('onNextMonth', [this._step(1, 'month')]);
      }

      onPrevYear(): void {
        this._step(-1, 'year');
      }

      onNextYear(): void {
        this._step(1, 'year');
      }

      /** The days are shared: copy one before changing it. */
      getCalendar(): MonthGrid {
        const { date } = this.state;
        const key = `${date.format('YYYYMM')} ${date.tz()} ${date.locale()}`;
        return getOrMake(this.monthCache, key, () => buildMonthGrid(date));
      }

      getWeekdays(): string[] {
        return moment.weekdays();
      }

      getWeekdaysShort(): string[] {
        return moment.weekdaysShort();
      }

      now(): Moment {
        return this.props.now?.clone() ?? moment();
      }

      resetDate(value?: MomentInput): void {
        this.setDate(value ?? this.now());
      }

      isSame(a: MomentInput, b: MomentInput, unit: unitOfTime.StartOf = 'day'): boolean {
        return Boolean(a && b) && moment(a).isSame(b, unit);
      }
    },
);
export type BaseCalendar = InstanceType<typeof BaseCalendar>;
