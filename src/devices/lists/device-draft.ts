import type { Device, DeviceType } from "@/data/records";

/** What the form of a device holds. The type goes by its name, the serial without the type's prefix. */
export interface DeviceDraft {
  type?: string;
  sl_no?: string;
  description?: string;
}

export const prefixOf = (types: readonly DeviceType[], name: string | undefined) =>
  types.find((type) => type.name === name)?.sl_prefix ?? "";

export const withoutPrefix = (serial: string, prefix: string) =>
  serial.startsWith(prefix) ? serial.slice(prefix.length) : serial;

export function draftOf(stored: Device | undefined, types: readonly DeviceType[]): DeviceDraft {
  const type = types.find(({ id }) => Number(id) === stored?.type_id);
  return {
    type: type?.name,
    sl_no: withoutPrefix(stored?.qr_code ?? "", type?.sl_prefix ?? ""),
    description: stored?.description,
  };
}

export function recordOf(draft: DeviceDraft, stored: Device | undefined, types: readonly DeviceType[]) {
  const { type = "", sl_no = "", description = "" } = draft;
  const before = draftOf(stored, types);
  const prefix = prefixOf(types, type);
  // Older serials may lack their type's prefix.
  const untouched = type === before.type && sl_no === before.sl_no ? stored?.qr_code : undefined;
  return {
    serial_no: untouched ?? prefix + withoutPrefix(sl_no.trim(), prefix),
    device_type: type,
    description,
  };
}
