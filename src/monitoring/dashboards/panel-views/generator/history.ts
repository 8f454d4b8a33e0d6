import { fetchMissionList, getfaultApi, type Faults } from "@/data/live";
import type { Mission } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";

/** What is asked for when a card is seen. */
export interface MachineHistory {
  missions?: Mission[];
  /** The runs could not be had. */
  hasFailed?: boolean;
  faults?: Faults | "failed";
}

/** The runs of a machine, and its last fault. What was known stays when a question fails. */
export function askHistory(
  ids: ClientApplication,
  thing_id: number,
  known: MachineHistory | undefined,
  withFault: boolean | undefined,
): Promise<MachineHistory>[] {
  const runs = fetchMissionList(ids, thing_id).then(
    (missions) => ({ missions, hasFailed: false }),
    () => ({ missions: known?.missions ?? [], hasFailed: true }),
  );
  if (!withFault) return [runs];
  const faults = getfaultApi(ids, thing_id).catch(() => undefined);
  return [runs, faults.then((newest) => ({ faults: newest ?? known?.faults ?? "failed" }))];
}
