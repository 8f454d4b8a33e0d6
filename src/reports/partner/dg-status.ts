import { hoursText, lifetimeSecondsOf, parameterOf } from "@/data/generator-figures";
import { listOf, wholeOf } from "@/data/lenient";
import type { Customer, Territory, Thing } from "@/data/records";
import { heading, lines, smallBand, summaryTable } from "@/kit/report/blocks";
import { columnsOf, type ReportBuilder } from "../framework/builder";
import { dateTimeText, sectionTable } from "../framework/file-blocks";

export interface StatusData {
  customers: Pick<Customer, "id" | "name" | "territory_id">[];
  /** Missing when they can't be had. */
  territories?: Pick<Territory, "id" | "name">[];
}

const columns = columnsOf<ReturnType<typeof rowOf>>({
  thing_name: "Thing Name",
  device_name: "Device #",
  engine_sr_no: "Engine Sr.No",
  kva: "KVA Rating",
  model: "Engine Model",
  territory: "Territory",
  customer_name: "Customer Name",
  connectivity_status: "Connectivity Status",
  lifetime_runhour: "Lifetime Runhour",
  last_data_rcvd: "Last data received",
  dg_state: "Dg State",
  fault_status: "Fault Status",
  fault_names: "Fault Names",
}).map((column) => ({ ...column, switch: column.dataIndex }));

const states: Partial<Record<number, string>> = { 0: "Manual", 1: "Auto" };

/** A thing that has never reported has no such time, or 0. */
export const lastDataText = ({ last_data_received_time: at }: Thing) => (at ? dateTimeText(at) : "-");

function rowOf(thing: Thing, customer_name = "", territory = "") {
  const { engine_sl_no, kva, model } = thing.thing_details ?? {};
  const faults = listOf(thing.parameters).filter(
    ({ type, value }) => type === "fault" && wholeOf(value) === 1,
  );
  return {
    thing_name: thing.name,
    device_name: listOf(thing.devices)
      .flatMap(({ qr_code }) => qr_code || [])
      .join(", "),
    engine_sr_no: engine_sl_no ?? "",
    kva: Number(kva) || (kva ?? ""),
    model: model ?? "",
    territory,
    customer_name,
    connectivity_status: thing.status ?? "",
    lifetime_runhour: hoursText(lifetimeSecondsOf(thing)),
    last_data_rcvd: lastDataText(thing),
    dg_state: states[wholeOf(parameterOf(thing, "au_m_stat")?.value)] ?? "",
    fault_status: faults.length > 0 ? "Active Faults" : "No Fault",
    fault_names: faults.map(({ name }) => name).join(", "),
  };
}

/** How each of a partner's generator sets stands right now. */
export const generatorStatus: ReportBuilder<StatusData> = {
  name: "generator status",
  build({ customers, territories }, things, { askedAt }) {
    const customersById = new Map(customers.map((customer) => [Number(customer.id), customer]));
    const territoryNames = new Map(territories?.map(({ id, name }) => [Number(id), name]));
    const rows = things.map((thing) => {
      const customer = customersById.get(Number(thing.customer_id));
      return rowOf(thing, customer?.name, territoryNames.get(Number(customer?.territory_id)));
    });
    const countOf = (wanted: Thing["status"]) => things.filter(({ status }) => status === wanted).length;
    const summary = [
      { name: "Total Things", value: things.length },
      { name: "Online Things", value: countOf("online") },
      { name: "Offline Things", value: countOf("offline") },
    ];
    const info = [
      `Report Generated at: ${dateTimeText(askedAt)}`,
      ...(territories ? [] : ["The territories could not be loaded."]),
    ];
    return [{ info, summary, columns, rows }];
  },
  titleBlocks: () => [smallBand("DG Status Report")],
  blocks: (sections) =>
    sections.flatMap(({ info = [], summary = [], ...section }) => [
      lines(info),
      summaryTable(summary, ["Summary", " "]),
      heading("Detailed Report", { size: 12 }),
      sectionTable(section),
    ]),
};
