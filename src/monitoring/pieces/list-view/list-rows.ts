import { findByThing, type LatestRow } from "@/data/live";
import { byName, type CommandStatus, type Thing, ThingCategoryId, type ThingCommand } from "@/data/records";
import { rememberEach } from "@/data/remember";
import { matches } from "@/data/searching";
import { hasRemoteControl, hasRemoteLock } from "@/data/things";
import { kvaText } from "../panel-card/panel-record";

/** A machine as the list shows it. */
export interface GeneratorListRow {
  key: number;
  name: string;
  kva: string;
  /** Unix seconds; 0 when it never sent data. */
  time: number;
  address?: string;
  dgStatus: string;
  commandStatus?: Partial<Record<ThingCommand, CommandStatus>>;
  dg_lock_status: string;
  operation_mode?: string;
  isLockControlEnabled: boolean;
  isControlEnabled: boolean;
  /** Nobody starts, stops or locks it from afar: it has its state in words, as on its card. */
  takesNoCommands: boolean;
  fuelTankThing: boolean;
  is_moving: boolean;
  isDgOffline: boolean;
  /** The machine's own customer, where a page lists several customers' machines. */
  client_id?: number;
}

/** The values stand beside their row: it stays the same object when they change. */
const rowOf = rememberEach(
  (
    _row: LatestRow,
    data: LatestRow["data"],
    time: number,
    thing: Thing,
    status: string,
    canMove: boolean,
    namesOwner: boolean,
  ): GeneratorListRow => {
    const details = thing.thing_details ?? {};
    return {
      key: thing.id,
      name: thing.name,
      kva: kvaText(thing),
      time,
      address: thing.address,
      dgStatus: status,
      commandStatus: thing.commands,
      dg_lock_status: String(data["dg_lock_status"] ?? "0"),
      operation_mode: details.operation_mode,
      isLockControlEnabled: hasRemoteLock(thing),
      isControlEnabled: hasRemoteControl(thing),
      takesNoCommands:
        details.dg_parameter_type === "mechanical" ||
        (thing.category === ThingCategoryId.compressor && !hasRemoteControl(thing) && !hasRemoteLock(thing)),
      fuelTankThing: thing.category === ThingCategoryId.fuelTank,
      is_moving: canMove && Boolean(Number.parseInt(String(data["is_moving"]), 10)),
      isDgOffline: status === "2",
      client_id: (namesOwner && thing.customer_id) || undefined,
    };
  },
);

/** The machines of the chosen tile. */
export const listRowsOf = (
  thing_ids: readonly number[],
  things: readonly Thing[],
  rows: readonly LatestRow[],
  statusOf: (row: LatestRow) => string,
  canMove = true,
  namesOwner = false,
): GeneratorListRow[] =>
  thing_ids.flatMap((id) => {
    const thing = findByThing(things, id);
    const latest = findByThing(rows, id);
    return thing && latest
      ? rowOf(latest, latest.data, latest.time, thing, statusOf(latest), canMove, namesOwner)
      : [];
  });

const isTravelling = (row: GeneratorListRow) => row.is_moving && !row.isDgOffline;

/** The rows whose name holds the text; those on the move come first. */
export function rowsShown(rows: readonly GeneratorListRow[], search: string): GeneratorListRow[] {
  const found = rows.filter(({ name }) => matches(name, search)).sort(byName);
  return [...found.filter(isTravelling), ...found.filter((row) => !isTravelling(row))];
}
