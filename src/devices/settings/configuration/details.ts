import { partition, pick, uniq } from "es-toolkit";
import type { DeviceDetails, SentToDevices, StoredDeviceDetails } from "@/data/socket";

/** What the form changes; tags go by name. */
export type DetailEdits = Pick<
  StoredDeviceDetails,
  "location_name" | "application_id" | "industry_id" | "lat" | "long" | "station_full_address"
> & { tags?: string[] };

/** In the order in which they are saved. */
const savedFields: (keyof StoredDeviceDetails)[] = [
  "device_id",
  "station_id",
  "device_auth_token",
  "location_id",
  "location_name",
  "location_type",
  "selected_groups",
  "application_id",
  "industry_id",
  "city_id",
  "lat",
  "long",
  "device_mac_id",
  "station_full_address",
  "device_qr_code",
  "device_firmware_version",
  "iot_board_qr_code",
  "iot_board_version",
  "shield_qr_code",
  "shield_version",
  "sensor_board_qr_code",
  "sensor_board_version",
  "sensor_no",
  "sim_operator",
  "sim_sl_no",
  "sim_mobile_no",
  "sim_type",
  "device_archive_status",
  "connectivity_gprs",
  "connectivity_wifi",
  "connectivity_ethernet",
  "publicly_accessible",
  "enable_data_push",
];

const versions = [
  "device_firmware_version",
  "iot_board_version",
  "shield_version",
  "sensor_board_version",
] as const;

export const tagNamesOf = ({ tag_ids, all_tags }: DeviceDetails) =>
  (tag_ids ?? []).flatMap((id) => all_tags?.find((tag) => Number(tag.id) === Number(id))?.name ?? []);

/** Of tags that share the name, the one that the device has. */
function tagNamed({ all_tags, tag_ids }: DeviceDetails, name: string) {
  const named = all_tags?.filter((tag) => tag.name === name);
  return named?.find(({ id }) => tag_ids?.some((own) => Number(own) === Number(id))) ?? named?.[0];
}

const idOrZero = (id: number | string | undefined) => (Number(id) ? id : 0);

/** What is stored, as the form would give it. */
export const editableOf = (stored: DeviceDetails): DetailEdits => ({
  ...stored,
  application_id: idOrZero(stored.application_id),
  industry_id: idOrZero(stored.industry_id),
  tags: tagNamesOf(stored),
});

/** The stored record under the user's changes, as the service takes it back. */
export function recordOf(stored: DeviceDetails, edits: DetailEdits): SentToDevices["save_device_details"] {
  const { tags = tagNamesOf(stored), ...changes } = edits;
  const details = { ...stored, ...changes };
  const groups = (stored.selected_groups ?? []).filter((id) => id in (stored.all_groups ?? {}));
  const whole = {
    ...details,
    selected_groups: uniq(groups),
    application_id: idOrZero(details.application_id),
    industry_id: idOrZero(details.industry_id),
  };
  for (const version of versions) if (whole[version] === "") whole[version] = "1.0.0";
  const [known, new_tags] = partition(tags, (name) => tagNamed(stored, name) !== undefined);
  return {
    ...pick(whole, savedFields),
    new_tags,
    existing_tags: known.map((name) => tagNamed(stored, name)!.id),
  };
}

// prettier-ignore
const palette = [
  "#43429a", "#07adb1", "#a44a9c", "#f4801f", "#c14040", "#6fccdd", "#61c3ab", "#56bc7b",
  "#e2da3e", "#41ce00", "#aa4728", "#b3d23c", "#a0632a", "#7156a3", "#3d577f", "#ee3352",
];

/** A known tag has the same colour everywhere. */
export const tagColour = (stored: DeviceDetails, name: string, position: number) =>
  palette[Number(tagNamed(stored, name)?.id ?? position) % palette.length];
