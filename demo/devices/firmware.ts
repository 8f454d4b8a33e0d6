/*
 * Builds the list of firmware releases once, when the module loads. Each device type gets, for
 * each application it serves, its own record of every build that buildsOf allows it, and ids are
 * given out at the end over the flattened list.
 */
import type { FirmwareRelease } from "@/data/records";
import { DAY } from "../world/calendar";
import { startedAt } from "../world/clock";
import { deviceTypes, productModels } from "./catalogue";

export interface StoredFirmware extends FirmwareRelease {
  application_id: number;
  file_path: string;
  features: string[];
}

/**
 * Only trial builds have a build_no. It makes is_release 0, and tells apart the two that share
 * version 2.1.0.
 */
type Build = [version: string, daysAgo: number, release_type: number, features: string[], build_no?: number];

const builds: Build[] = [
  ["1.2.0", 700, 2, ["First release for the field."]],
  ["1.9.3", 400, 3, ["Reconnects sooner after a lost signal."]],
  ["1.10.0", 210, 2, ["Falls back to the second SIM.", "Reports the battery's charge."]],
  ["2.0.0", 45, 1, ["Keeps a week of readings while offline.", "Settings apply without a restart."]],
  ["2.1.0", 12, 3, ["Trial of compressed packets."], 7],
  ["2.1.0", 3, 3, ["Compressed packets, with a checksum."], 9],
];

/** Devices of other makers bring their own firmware, and the logger has no builds in the making. */
function buildsOf(type_id: number): Build[] {
  if (type_id === 17 || type_id === 52) return [];
  // The fifth element is build_no, so type 5 is left with the four finished releases.
  return type_id === 5 ? builds.filter((build) => !build[4]) : builds;
}

/**
 * Ids follow the order of types, apps and builds: the first type takes 1 to 6 for its first
 * application and 7 to 12 for the next. A build or type added in the middle renumbers all that
 * come after it.
 */
export const firmwares: StoredFirmware[] = deviceTypes
  .flatMap(({ id: device_type_id, name, apps }) =>
    apps.flatMap((application_id) =>
      buildsOf(device_type_id).map(([version, daysAgo, release_type, features, build_no]) => {
        const released_at = startedAt - daysAgo * DAY;
        // The zeros turn seconds into milliseconds in the file's name.
        const file = `${name.toLowerCase().replaceAll(" ", "_")}_${released_at}000.bin`;
        const isOld = version.startsWith("1.");
        return {
          application_id,
          device_type_id,
          version,
          release_type,
          features,
          is_release: build_no ? 0 : 1,
          build_no: build_no ?? 0,
          released_by: isOld ? "Noel Dias" : "Olive Hart",
          released_at,
          file_path: `kelvra/device-management/firmwares/${device_type_id}/${file}`,
          // The first model and the first circuit have too little memory for the second generation.
          product_models: device_type_id === 1 ? productModels.slice(isOld ? 0 : 1) : [],
          circuit_versions: isOld ? [1, 2] : device_type_id === 1 ? [2, 3] : [1, 2, 3],
        };
      }),
    ),
  )
  .map((firmware, index) => ({ ...firmware, id: index + 1 }));

/**
 * Number lets an id come as text. Ids start at 1, so anything that converts to 0 or NaN finds
 * nothing.
 */
export const firmwareOf = (id: unknown) => firmwares.find((firmware) => firmware.id === Number(id));
