import { decimals } from "@/data/days/texts";
import { listOf } from "@/data/lenient";
import type { Mission } from "@/data/records";
import { matches } from "@/data/searching";
import { formatDuration, minuteText, readIsoTime } from "@/data/time";
import type { DeliveryData, DeliveryKind } from "./load";

/** The texts of one transaction by the fields of its columns. */
export type Transaction = Record<string, string> & { key: string; thing_id: string };

const figureFields = new Set(["volm", "totv", "duration"]);

const columnsOf = (titles: Record<string, string>) =>
  Object.entries(titles).map(([key, title]) => ({
    title,
    dataIndex: key,
    key,
    align: figureFields.has(key) ? ("right" as const) : undefined,
  }));

export const columns: Record<DeliveryKind, ReturnType<typeof columnsOf>> = {
  fuel_dispenser: columnsOf({
    trnn: "Dispense ID",
    date_time: "Date & Time",
    nzid: "Nozzle ID",
    thing_name: "Thing Name",
    volm: "Dispensed Volume (L)",
    totv: "Totalized Dispensed Volume (L)",
    em_name: "Employee Name (Employee ID)",
  }),
  beacon: columnsOf({
    start_date: "Start Date",
    end_date: "End Date",
    device: "Device",
    duration: "Time (HH:MM)",
  }),
};

const noted = ({ Details }: Mission, key: string) => String(Details?.aggregate_data?.[key]?.snapshot || "");

function dispenseRow(mission: Mission, thing_name = "-") {
  const { volm, totv, em_name } = mission.Details?.aggregate_data ?? {};
  const employee = noted(mission, "emid");
  // Unlike all other values, the name comes as a plain text.
  const name = typeof em_name === "string" ? em_name : "";
  return {
    trnn: noted(mission, "trnn") || "-",
    date_time: minuteText(readIsoTime(mission.StartDate)),
    nzid: noted(mission, "nzid") || "-",
    thing_name,
    volm: decimals(volm?.sum),
    totv: decimals(totv?.snapshot),
    em_name: name && employee ? `${name} (${employee})` : name || employee || "-",
  };
}

function beaconRow(mission: Mission) {
  const [start, end] = [readIsoTime(mission.StartDate), readIsoTime(mission.EndDate)];
  return {
    start_date: minuteText(start),
    end_date: minuteText(end),
    device: noted(mission, "device_sl") || "-",
    duration: formatDuration(start > 0 && end > start ? end - start : 0),
  };
}

export function transactionsOf({ category_name, things, mission }: DeliveryData): Transaction[] {
  const names = new Map(things.map(({ id, name }) => [String(id), name]));
  return listOf(mission.Missions).map((one) => {
    const thing_id = one.Name?.split("-")[0] ?? "";
    const texts = category_name === "beacon" ? beaconRow(one) : dispenseRow(one, names.get(thing_id));
    return { ...texts, key: String(one.Id), thing_id };
  });
}

/** With chosen things, the rows come thing by thing, in the order of the choice. */
export function shownTransactions(
  rows: readonly Transaction[],
  search: string,
  chosen: readonly (string | number)[],
): Transaction[] {
  const found = rows.filter(({ trnn, device }) => matches(trnn ?? device ?? "", search));
  if (chosen.length === 0) return found;
  return chosen.flatMap((id) => found.filter(({ thing_id }) => thing_id === String(id)));
}
