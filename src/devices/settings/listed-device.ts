import type { Device } from "@/data/records";
import { loadDevices } from "../lists/load";
import { type Assignment, type DevicePageProps, devicesPath } from "../shared/paths";
import { isSameDevice } from "../shared/sync";

export type ListedDevice = Device & { type_name?: string };

const assignmentOf = (page: DevicePageProps): Assignment =>
  page.location.pathname.includes("/unassigned") ? "unassigned" : "assigned";

/** The list that the device was reached from. */
export const listPathOf = (page: DevicePageProps) => devicesPath(page, assignmentOf(page));

/** Milliseconds. The list is long: a walk through the tabs of one device asks for it once. */
const FRESH_FOR = 120_000;

let last: { question: string; at: number; device: ListedDevice } | undefined;

/** Only the lists name a device's type, and the service's queue doesn't even name the device. */
export async function findListedDevice(page: DevicePageProps): Promise<ListedDevice | undefined> {
  const { device_id, station_id, application_id: application } = page.match.params;
  const question = [page.user_id, page.client_id, device_id, station_id].join();
  if (last?.question === question && Date.now() - last.at < FRESH_FOR) return last.device;
  const { devices, catalogue } = await loadDevices(page, assignmentOf(page), { application });
  const found = devices.find((one) =>
    device_id ? isSameDevice(one.id, device_id) : Number(one.station_id) === Number(station_id),
  );
  if (!found) return undefined;
  const type = catalogue.device_types.find(({ id }) => Number(id) === found.type_id);
  last = { question, at: Date.now(), device: { ...found, type_name: type?.name } };
  return last.device;
}
