import { decimals, runHours, spacedRunTime, withUnit } from "@/data/days/texts";
import { totalOf } from "@/data/days/totals";
import type { Mission } from "@/data/records";
import { runsOfThings } from "../../figures/runs";
import { unlessZero } from "../../figures/texts";
import { columnsOf, type ReportBuilder } from "../../framework/builder";
import { type ListedTrip, listedTrips, tripColumns } from "./trip-list";

const ENERGY = "calculated_mains_energy";

const ownColumns = columnsOf<ReturnType<typeof rowOf>>({
  on_time: "On Time",
  off_time: "Off Time",
  runhour: { title: "Runhour (HH:MM:SS)", fileTitle: "Runhour(HH:MM:SS)" },
  start_mt_energy: { title: "Energy Before Trip (kWh)", fileTitle: "Start Energy (kWh)" },
  mt_energy_cons: "Energy Consumed (kWh)",
  end_mt_energy: { title: "Energy After Trip (kWh)", fileTitle: "Stop Energy (kWh)" },
});

const rowOf = ({ cells, values }: ListedTrip, isFile: boolean) => ({
  ...cells,
  runhour: spacedRunTime(values.sum("calculated_runhour") || undefined),
  start_mt_energy: decimals(values.first("mt_energy")),
  mt_energy_cons: decimals(unlessZero(values.sum(ENERGY), isFile)),
  end_mt_energy: decimals(unlessZero(values.last("mt_energy"), isFile)),
});

/** The runs of electrical machines. */
export const machineTrips: ReportBuilder<Mission[]> = {
  name: "machine trips",
  build(missions, machines, { isFile }) {
    const runsOf = runsOfThings(missions);
    return machines.map((thing) => {
      const runs = runsOf(thing.id);
      const trips = listedTrips(runs, isFile);
      // The screen also counts a run that still goes on.
      const count = (isFile ? trips : runs).length;
      const summary = [
        { name: "Total Runhour", value: runHours(totalOf(trips, "calculated_runhour")) },
        { name: "Total Energy Consumed", value: withUnit(totalOf(trips, ENERGY), "kWh") },
        { name: "Total Trips", value: count },
      ];
      return {
        thing,
        summary: count > 0 ? summary : [],
        columns: [...tripColumns(isFile), ...ownColumns],
        rows: trips.map((trip) => rowOf(trip, isFile)),
      };
    });
  },
};
