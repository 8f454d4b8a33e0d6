import { LiveFeed, realTimeDrawerFunc, type LatestRow } from "@/data/live";
import type { LatestDataRecord, Thing } from "@/data/records";
import type { Figure } from "./measure";

const keys = Array.from({ length: 40 }, (_, index) => `value_${index}`).concat("mc_st");
const valuesAt = (time: number) => Object.fromEntries(keys.map((key, index) => [key, time + index]));

const now = Math.floor(Date.now() / 1000);
const things: Thing[] = Array.from({ length: 10_000 }, (_, index) => ({
  id: index + 1,
  name: `Generator ${index + 1}`,
  category: 18,
  parameters: keys.map((key) => ({ key, name: key })),
}));
const digest = { all_thing_ids: things.map(({ id }) => id), things_list: things };
const loaded: LatestRow[] = things.map(({ id }) => ({
  thing_id: id,
  time: now - (id % 600),
  data: valuesAt(id),
}));

const feed = new LiveFeed();
// It goes on giving states; only its timer would keep the run from ending.
feed.close();
let rows = feed.offlineTimeOutFunction(undefined, loaded, digest);
let turn = 0;

function applyMessage() {
  const thing_id = (turn++ % things.length) + 1;
  const message: LatestDataRecord = { thing_id, time: now, type: "raw", data: valuesAt(turn) };
  realTimeDrawerFunc(rows, [message], things, { mode: "merge" });
  rows = feed.offlineTimeOutFunction([message], rows, digest);
}

export default [
  {
    name: "applying one live message to 10,000 things against re-deriving all of them",
    work: applyMessage,
    against: () => feed.offlineTimeOutFunction(undefined, rows, digest),
    atMost: 1 / 50,
  },
] satisfies Figure[];
