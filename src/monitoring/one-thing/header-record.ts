import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { hoursText, hoursUnitOf, lifetimeSecondsOf, NO_VALUE, parameterOf } from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import type { MakeNames } from "@/data/things";
import { formatTimeByPreference } from "@/data/time";
import { hasPlainSwitch } from "../pieces/switches/machine-switches";
import type { HeaderLine, HeaderOptions } from "./options";

export interface MachineHeaderRecord {
  date: string;
  lines: { key: HeaderLine; label: string; value: string }[];
  mode?: string;
  hasStatusBox: boolean;
  runSwitch?: "round" | "plain";
  hasLock: boolean;
}

function linesOf(thing: Thing, makes: MakeNames, unit: string): Record<HeaderLine, [string, string]> {
  const { serial_no, make, model, kva } = thing.thing_details ?? {};
  return {
    serial: ["Serial Number - ", serial_no || NO_VALUE],
    make: ["Make - ", make ? makes[make] || make : NO_VALUE],
    model: ["Model - ", model || NO_VALUE],
    kva: ["", kva ? `${kva} KVA` : "-"],
    lifetime: ["Lifetime Runhour - ", hoursText(lifetimeSecondsOf(thing), unit)],
  };
}

const reportedModes: Partial<Record<string, string>> = { "0": "manual", "1": "auto" };

/** What the controller reports goes before what the machine is set up with. */
function modeOf(thing: Thing, { data }: LatestRow): string | undefined {
  const reported = parameterOf(thing, "au_m_stat") && reportedModes[String(data["au_m_stat"])];
  const mode = reported ?? thing.thing_details?.operation_mode;
  if (!mode) return undefined;
  return mode === "auto" ? "Auto Mode" : "Manual Mode";
}

/** The round switch says itself why it can't be used; the plain one is there only for those who may use it. */
function runSwitchOf(page: PageProps, status: string | undefined, options: HeaderOptions) {
  if (options.switches === "all" && !hasPlainSwitch(page.vendor_id)) return "round";
  const isHidden = options.hidesSilentSwitch && status === RunStatus.notConnected;
  return page.getRemoteAccess() && !isHidden ? "plain" : undefined;
}

export function headerdataFunction(
  page: PageProps,
  options: HeaderOptions,
  thing: Thing,
  row: LatestRow,
  makes: MakeNames,
): MachineHeaderRecord {
  const isMechanical = options.switches === "all" && thing.thing_details?.dg_parameter_type === "mechanical";
  const switches = isMechanical ? undefined : options.switches;
  const runSwitch = switches && runSwitchOf(page, row.OnOffStatus, options);
  const lines = linesOf(thing, makes, hoursUnitOf(page.vendor_id));
  const hasBox = {
    alone: runSwitch !== "round",
    mostly: !CustomerSpecificIds.clientsWithoutStatus.some((id) => id === Number(page.client_id)),
    always: true,
  };
  return {
    date: row.time
      ? formatTimeByPreference(page.user_preferences.time_format, row.time, "DD MMM YYYY, HH:mm")
      : "No Data Received",
    lines: options.lines.map((key) => ({ key, label: lines[key][0], value: lines[key][1] })),
    mode: options.hasMode ? modeOf(thing, row) : undefined,
    hasStatusBox: hasBox[options.status],
    runSwitch,
    hasLock: switches === "all" && Boolean(page.getRemoteLockAccess?.()),
  };
}
