import { fetchMissionList, getfaultApi } from "@/data/live";
import type { ClientApplication } from "@/data/requests/endpoint";
import { newerOf, settled } from "@/data/requests/outcome";
import { runsIn, type MachineHistory } from "../../../pieces/panel-card/panel-record";

/** The runs of a machine, and its last fault. What was known stays when a question fails. */
export function askHistory(
  ids: ClientApplication,
  thing_id: number,
  known: MachineHistory | undefined,
  withFault: boolean | undefined,
): Promise<MachineHistory>[] {
  const runs = settled(fetchMissionList(ids, thing_id)).then((news) => runsIn(news, known));
  if (!withFault) return [runs];
  const faults = settled(getfaultApi(ids, thing_id));
  return [runs, faults.then((news) => ({ faults: newerOf(known?.faults, news) }))];
}
