import { mapAsync } from "es-toolkit";
import type { DayRows } from "@/data/days";
import { getEventsList, getFaultsList, getMissionList } from "@/data/endpoints/data";
import { listOf } from "@/data/lenient";
import { getThingRows } from "@/data/live/requests";
import { AggregationPeriod, type Event, type Fault, type Mission } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { readIsoTime, type TimeRange, toIsoTime } from "@/data/time";

const RUNS_IN_A_REPLY = 1000;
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

  /** All runs that began in the period, however many. */
  async runs(): Promise<Mission[]> {
    const runs = new Map<number, Mission>();
    let [, before] = this.range;
    while (this.thing_ids.length > 0) {
      // Each request starts where the last one ended.
      // oxlint-disable-next-line no-await-in-loop
      const page = await this.newestRuns(before);
      for (const run of page) runs.set(run.Id, run);
      if (page.length < RUNS_IN_A_REPLY) break;
      // A second later, since more runs may have begun in that of the oldest: after a power cut, many do.
      const next = Math.min(...page.map(({ StartDate }) => readIsoTime(StartDate))) + 1;
      if (!(next < before)) return this.runsOfHalves();
      before = next;
    }
    return [...runs.values()];
  }

  /** For more runs within one second than a reply holds. */
  private async runsOfHalves(): Promise<Mission[]> {
    const { ids, thing_ids, range } = this;
    if (thing_ids.length < 2) throw new Error("The platform sends the same runs again and again.");
    const half = Math.ceil(thing_ids.length / 2);
    const halves = [thing_ids.slice(0, half), thing_ids.slice(half)];
    const runs = await Promise.all(halves.map((some) => new Ask(ids, some, range).runs()));
    return [...new Map(runs.flat().map((run) => [run.Id, run])).values()];
  }

  private async newestRuns(before: number): Promise<Mission[]> {
    const request = getMissionList({
      ...this.ids,
      OrderBy: "desc",
      StartAfter: toIsoTime(this.range[0]),
      StartBefore: toIsoTime(before),
      ResultsPerPage: RUNS_IN_A_REPLY,
      task_type: 1,
      thing_list: this.thing_ids,
      GetDetails: true,
      get_counts: false,
      get_summary: false,
      get_trends: false,
    });
    return listOf((await replyOf(request)).Missions);
  }

  /** The client's events that have one of the tags, or all; of one thing when it is named. */
  async events(tags: string[] = [], thing_id?: number): Promise<Event[]> {
    const [from, upto] = this.range;
    const query = new URLSearchParams({
      ...(thing_id !== undefined && { entity_id: String(thing_id), entity_type: "thing" }),
      generated_after: String(from),
      generated_before: String(upto),
      get_details: "true",
    });
    for (const tag of tags) query.append("tag", tag);
    return listOf((await replyOf(getEventsList(this.ids, `?${query.toString()}`))).events);
  }

  /** The same with a request for each thing. */
  eventsOfEach = (tags: string[]) => this.ofEach((thing_id) => this.events(tags, thing_id));

  faults = (): Promise<Fault[]> =>
    this.ofEach(async (thing_id) => {
      const query = `?from_time=${this.range[0]}&upto_time=${this.range[1]}&results_per_page=100000`;
      return listOf((await replyOf(getFaultsList({ ...this.ids, thing_id }, query))).data?.faults);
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
