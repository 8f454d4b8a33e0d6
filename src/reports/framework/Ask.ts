import { mapAsync } from "es-toolkit";
import type { DayRows } from "@/data/days";
import { getFaultsList } from "@/data/endpoints/data";
import { listOf } from "@/data/lenient";
import { getAllEvents } from "@/data/live/all-events";
import { getAllRuns } from "@/data/live/all-runs";
import { getThingRows, withPlatformDays } from "@/data/live/requests";
import { AggregationPeriod, type Event, type Fault } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { daysOf, endOf, type TimeRange } from "@/data/time";

/** What the platform gives at once. */
const MOST_FAULTS = 100_000;

/** As many requests at once as a phone sends. After a failure those that still wait are not sent. */
async function sideBySide<Item>(requests: (() => Promise<Item[]>)[]): Promise<Item[][]> {
  let hasFailed = false;
  const sendUnlessFailed = async (send: () => Promise<Item[]>) => {
    try {
      return hasFailed ? [] : await send();
    } catch (error) {
      hasFailed = true;
      throw error;
    }
  };
  return mapAsync(requests, sendUnlessFailed, { concurrency: 6 });
}

/** What reports ask the platform about some things and a period. Each rejects when it is refused or fails. */
export class Ask {
  constructor(
    readonly ids: ClientApplication,
    readonly thing_ids: number[],
    readonly range: TimeRange,
  ) {}

  /** The same for another period. */
  during = (range: TimeRange) => new Ask(this.ids, this.thing_ids, range);

  /** "sum" and "avg" of every day, or of every hour. */
  sums = (keys: string[], period: AggregationPeriod = AggregationPeriod.day) =>
    getThingRows(this.ids, this.thing_ids, this.range, period, keys, ["sum", "avg"]);

  /** The first and last reading of every day. */
  levels = (keys: string[]) =>
    getThingRows(this.ids, this.thing_ids, this.range, AggregationPeriod.day, keys, ["snapshot", "initial"]);

  /** Both of them. */
  async days(keys: { sums: string[]; levels: string[] }): Promise<DayRows> {
    const [sums, levels] = await Promise.all([this.sums(keys.sums), this.levels(keys.levels)]);
    return { sums, levels };
  }

  raw = (keys: string[]) => getThingRows(this.ids, this.thing_ids, this.range, AggregationPeriod.raw, keys);

  /** All that began in the period. */
  runs = () => getAllRuns(this.ids, this.thing_ids, this.range);

  /** All that may have begun on its days, whenever the platform's begin. */
  runsOfDays = () => getAllRuns(this.ids, this.thing_ids, withPlatformDays(this.range));

  /** The client's events that have one of the tags; of one thing when it is named. */
  private events(tags: string[], thing_id?: number): Promise<Event[]> {
    return getAllEvents(this.ids, this.range, {
      ...(thing_id !== undefined && { entity_id: thing_id, entity_type: "thing" }),
      tag: { each: tags },
    });
  }

  /** All that the things have, and maybe more of the client's. Of each thing the newest come first. */
  eventsOfThings = (tags: string[]) => {
    const [from, upto] = this.range;
    // One that ends at midnight has no part in the day that begins then.
    const days = daysOf([from, upto - 1]).map(
      (day) => () => this.during([Math.max(day, from), Math.min(endOf("day", day), upto)]).events(tags),
    );
    return this.ofThings((thing_id) => this.events(tags, thing_id), days.reverse());
  };

  /** The same where other things of the client add little: more than ten are asked for together. */
  eventsOfMostThings = (tags: string[]) =>
    this.ofThings((thing_id) => this.events(tags, thing_id), [() => this.events(tags)]);

  /** Those of the things, and maybe more of the client's. */
  faults = (): Promise<Fault[]> => {
    const [from_time, upto_time] = this.range;
    const ask = async (thing_id?: number) => {
      const query = { from_time, upto_time, results_per_page: MOST_FAULTS, thing_id };
      return listOf((await replyOf(getFaultsList(this.ids, query))).data?.faults);
    };
    return this.ofThings(ask, [() => ask()], MOST_FAULTS);
  };

  /**
   * Asks for each thing, or, where that takes far fewer requests, for all of the client together. A reply that has
   * `most` may lack some.
   */
  private async ofThings<Item>(
    ofOne: (thing_id: number) => Promise<Item[]>,
    ofAll: (() => Promise<Item[]>)[],
    most = Infinity,
  ): Promise<Item[]> {
    if (this.thing_ids.length > 10 * ofAll.length) {
      const replies = await sideBySide(ofAll);
      if (replies.every(({ length }) => length < most)) return replies.flat();
    }
    return (await sideBySide(this.thing_ids.map((thing_id) => () => ofOne(thing_id)))).flat();
  }
}
