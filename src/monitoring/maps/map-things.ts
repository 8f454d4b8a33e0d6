import { findByThing, type LatestRow } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import { rememberEach } from "@/data/remember";
import type { LiveList } from "../live-things/options";

/** A thing as map and list show it. It stays the same record until the thing or its values change. */
export interface MapThing {
  thing: Thing;
  row: LatestRow;
  on_off_moving_status: string;
}

/** The values stand beside their row: it stays the same object when they change. */
const mapThingOf = rememberEach(
  (row: LatestRow, _values: LatestRow["data"], _time: number, thing: Thing, status: string): MapThing => ({
    thing,
    row,
    on_off_moving_status: status,
  }),
);

export const mapThingsOf = (thing_ids: readonly number[], { things, rows, statusOf }: LiveList): MapThing[] =>
  thing_ids.flatMap((id) => {
    const thing = findByThing(things, id);
    const row = findByThing(rows, id);
    return thing && row ? mapThingOf(row, row.data, row.time, thing, statusOf(row)) : [];
  });

export const isRunning = ({ on_off_moving_status }: MapThing) => on_off_moving_status === RunStatus.running;

export const runningFirst = <Shown extends MapThing>(things: readonly Shown[]): Shown[] => [
  ...things.filter(isRunning),
  ...things.filter((thing) => !isRunning(thing)),
];
