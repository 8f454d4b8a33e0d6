import type { Thing } from "@/data/records";
import { Ask } from "@/reports";
import type { TripFilter } from "../filters/filter";
import { GENERATOR } from "../kinds";
import { readingIdsOf } from "../viewer";
import type { DailyInput } from "./thing-days";

/** Of a generator the platform sends all its sums when none is named. */
const generatorKeys = { sums: [], levels: ["fuel", "enrg"] };
const vehicleKeys = {
  sums: [
    "calculated_runhour",
    "distance_travelled",
    "fuel_filled",
    "fuel_theft",
    "fuel_consumption",
    "speed",
  ],
  levels: ["fuel"],
};

/** A full record holds every parameter with its value, and would be copied to the worker. */
const briefOf = ({ id, name, category, thing_details, parameters }: Thing): Thing => ({
  id,
  name,
  category,
  thing_details,
  parameters: parameters?.filter(({ key }) => key === "calculated_energy" || key === "load_percentage"),
});

/** The days of some things and all their runs. Rejects when any of it is refused or fails. */
export async function getDailyData(
  client_id: number,
  things: Thing[],
  { category, range }: TripFilter,
): Promise<DailyInput> {
  const ask = new Ask(
    readingIdsOf(client_id),
    things.map(({ id }) => id),
    range,
  );
  const [days, missions] = await Promise.all([
    ask.days(category === GENERATOR ? generatorKeys : vehicleKeys),
    ask.runsOfDays(),
  ]);
  return { pageType: "daily", category, range, things: things.map(briefOf), days, missions };
}
