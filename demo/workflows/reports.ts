import { once } from "es-toolkit";
import { buildThingCategories } from "@/data/categories";
import { ThingCategoryId, type WorkflowReport } from "@/data/records";
import { customers } from "../customers";
import { assetsOf } from "../world/assets";
import { DAY, HOUR } from "../world/calendar";
import { startedAt } from "../world/clock";

export type StoredReport = WorkflowReport & { client_id: number };

const events: [event: string, category: string, status: number, description: string][] = [
  ["SO2 above its limit", "Parameter Exceedance", 2, "The scrubber's pump tripped during the night shift."],
  ["Feeder failure", "Power Failure", 0, "The station was without power for three hours."],
  ["Quarterly check", "Analyser Calibration", 1, "Zero and span were checked against certified gas."],
  ["Annual shutdown", "Site Down", 3, "The plant stood still for its yearly overhaul."],
  ["Flat readings", "Data Validation", 4, "The same value was reported for two hours."],
];

export const workflowReports = once((): StoredReport[] =>
  customers
    .filter(({ features }) => features.includes("Workflow:Workflow"))
    .flatMap((customer) => {
      const stations = assetsOf(customer).filter(({ category }) => category === ThingCategoryId.cemsStation);
      return events.map(([event, category, status, description], place) => {
        const station = category === "Site Down" ? undefined : stations[place % stations.length];
        const start_time = startedAt - (place * 6 + 1) * DAY;
        return {
          client_id: customer.id,
          event,
          category,
          status,
          description,
          assigned_to: "VELKA_Regulator",
          ...(station && {
            station_type: buildThingCategories(false).find(({ id }) => id === station.category)?.name,
            station_id: station.id,
            station_name: station.name,
          }),
          start_time,
          end_time: start_time + 3 * HOUR,
          time_to_respond: start_time + 2 * DAY,
          time_to_action: start_time + 5 * DAY,
          comment: [
            { time: start_time + 9 * HOUR, comment: "The report has gone to the board." },
            { time: start_time + 4 * HOUR, comment: "Readings are back to normal." },
          ].slice(0, status ? 2 : 0),
        };
      });
    })
    .map((report, place) => ({ ...report, id: place + 1 })),
);
