import { groupBy, sortBy } from "es-toolkit";
import { daysOfThings, litresAt } from "@/data/days";
import { DASH, decimals, withUnit } from "@/data/days/texts";
import { totalOf } from "@/data/days/totals";
import { listOf, numberOf } from "@/data/lenient";
import type { Event, Thing, ThingDataRow } from "@/data/records";
import { type Column, columnsOf, type Context, type Section } from "../framework/builder";
import { dateTimeText } from "../framework/file-blocks";

export const fuelEventTags = ["Fuel Filled", "Fuel Drained"];

const totalNames = { fuel_filled: "Total Fuel Filled", fuel_theft: "Total Fuel Drained" };

export interface FuelEvents {
  sums: ThingDataRow[];
  events: Event[];
}

export interface FuelEventsLayout {
  /** Between the time and the place. */
  columns: Column[];
  totals: (keyof typeof totalNames)[];
  /** The fields of an event that may hold the level after it, the best first. */
  levelsAfter: string[];
}

export type FuelEventRow = ReturnType<typeof rowOf>;

const isShown = ({ tags }: Event) =>
  listOf(tags).includes("Fuel") && fuelEventTags.some((tag) => listOf(tags).includes(tag));

function rowOf(event: Event, thing: Thing, levelsAfter: string[], { time_format }: Context) {
  const { details, generated_at } = event;
  const isFill = listOf(event.tags).includes("Fuel Filled");
  const data = details?.data ?? {};
  // A 0 gives way to another reading.
  const litresText = (fields: string[]) => {
    const levels = fields.map((field) => numberOf(data[field])).filter((level) => !Number.isNaN(level));
    const litres = litresAt(levels.find(Boolean) ?? levels[0], thing);
    return litres === 0 ? 0 : decimals(litres);
  };
  return {
    date_time: dateTimeText(generated_at, time_format),
    start_fuel: litresText([isFill ? "fuel_filling_start_value" : "fuel_drain_start_value"]),
    fuel_filled: isFill ? decimals(numberOf(data.fuel_filled)) : DASH,
    fuel_drained: isFill ? DASH : decimals(numberOf(data.fuel_theft)),
    end_fuel: litresText(levelsAfter),
    location: String(data.fuel_filled_location || DASH),
  };
}

/** Each thing's fills and drains, oldest first. The totals are those of its days, as in the daily reports. */
export function fuelEventSections(
  { sums, events }: FuelEvents,
  things: Thing[],
  context: Context,
  { columns, totals, levelsAfter }: FuelEventsLayout,
): Section[] {
  const daysOf = daysOfThings({ sums }, context.range);
  const eventsOf = groupBy(sortBy(events, ["generated_at"]), ({ entity_id }) => Number(entity_id));
  return things.map((thing) => {
    const days = daysOf(thing.id);
    return {
      thing,
      summary: totals.map((key) => ({ name: totalNames[key], value: withUnit(totalOf(days, key), "L") })),
      columns: [
        ...columnsOf<FuelEventRow>({ date_time: "Date & time" }),
        ...columns,
        ...columnsOf<FuelEventRow>({ location: { title: "Location", switch: "location" } }),
      ],
      rows: (eventsOf[thing.id] ?? [])
        .filter(isShown)
        .map((event) => rowOf(event, thing, levelsAfter, context)),
    };
  });
}
