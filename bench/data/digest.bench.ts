/*
 * Compares digesting a reply of 10,000 things with parsing the same reply from its text. The
 * object and the text are both made once, before any timing. Each run digests the same object, so
 * whatever a run wrote into it would be there for the next.
 */
import { processThingsList } from "@/data/digest";
import type { Thing, ThingParameter, ThingsListResponse } from "@/data/records";
import type { Figure } from "../measure";

const keys = [
  "rnhr",
  "fuel",
  "volt_r",
  "volt_y",
  "volt_b",
  "amp_r",
  "amp_y",
  "amp_b",
  "freq",
  "rpm",
  "lat",
  "long",
];
/**
 * The value is a string and depends on the thing alone: thing 30 has "110" (1110 % 1000) in all
 * twelve of its parameters.
 */
const parameterOf = (key: string, thing: number): ThingParameter => ({
  key,
  name: `Parameter ${key}`,
  unit: "V",
  value: String((thing * 37) % 1000),
  type: "raw",
  allowed_visualizations: ["raw", "avg"],
});
const thingOf = (id: number): Thing => ({
  id,
  name: `Generator ${id}`,
  category: 18,
  status: "online",
  last_data_received_time: 1_700_000_000 + id,
  offline_timeout: 900,
  parameters: keys.map((key) => parameterOf(key, id)),
  thing_details: { make: "1", model: "A", kva: "125", capacity: "400", operation_mode: "manual" },
});
const reply: ThingsListResponse = {
  status: "success",
  things: Array.from({ length: 10_000 }, (_, index) => thingOf(index + 1)),
  things_categories: [{ id: 18, name: "Generator", parent_id: 0 }],
  data_aggregation_allowed_intervals: [900, 3600],
};
const text = JSON.stringify(reply);

export default [
  {
    name: "digesting a reply of 10,000 things against parsing its JSON",
    work: () => processThingsList(reply),
    against: () => JSON.parse(text),
    atMost: 1,
  },
] satisfies Figure[];
