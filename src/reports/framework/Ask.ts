import { mapAsync } from "es-toolkit";
import type { DayRows } from "@/data/days";
import { getEventsList, getFaultsList } from "@/data/endpoints/data";
import { listOf } from "@/data/lenient";
import { getAllRuns } from "@/data/live/all-runs";
import { getThingRows, withPlatformDays } from "@/data/live/requests";
import { AggregationPeriod, type Event, type Fault } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";

/** As many requests as a phone sends side by side. */
const AT_ONCE = { concurrency: 6 };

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

  /** The client's events that have one of the tags, or all; of one thing when it is named. */
  async events(tags: string[] = [], thing_id?: number): Promise<Event[]> {
    const query = {
      ...(thing_id !== undefined && { entity_id: thing_id, entity_type: "thing" }),
      generated_after: this.range[0],
      generated_before: this.range[1],
      get_details: true,
      tag: { each: tags },
    };
    return listOf((await replyOf(getEventsList(this.ids, query))).events);
  }

  /** The same with a request for each thing. */
  eventsOfEach = (tags: string[]) => this.ofEach((thing_id) => this.events(tags, thing_id));

  faults = (): Promise<Fault[]> =>
    this.ofEach(async (thing_id) => {
      const [from_time, upto_time] = this.range;
      const query = { from_time, upto_time, results_per_page: 100_000, thing_id };
      return listOf((await replyOf(getFaultsList(this.ids, query))).data?.faults);
    });

  /** After a failure the requests that still wait are not sent. */
  private async ofEach<Item>(ask: (thing_id: number) => Promise<Item[]>): Promise<Item[]> {
    let hasFailed = false;
    const askUnlessFailed = async (thing_id: number) => {
      try {
        return hasFailed ? [] : await ask(thing_id);
      } catch (error) {
        hasFailed = true;
        throw error;
      }
    };
    return (await mapAsync(this.thing_ids, askUnlessFailed, AT_ONCE)).flat();
  }
}
