import { useState } from "react";
import { addDevices } from "@/data/endpoints/devices";
import type { DeviceType } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type PickedSheet, SpreadsheetPicker } from "@/kit/files/SpreadsheetPicker";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { type BulkDeviceRow, devicesOfSheet, sampleRows } from "./bulk-rows";

interface Props {
  device_types: readonly DeviceType[];
  client_id: number;
  fetchDeviceList(): void;
  onClose(): void;
}

async function sampleFile(types: readonly DeviceType[]) {
  const { spreadsheetFile } = await import("@/kit/files/spreadsheet");
  return spreadsheetFile(sampleRows(types), "Devices", { widths: [22, 28, 36] });
}

/** Adds all devices of a spreadsheet, or none. */
export function BulkAddDrawer({ device_types, client_id, fetchDeviceList, onClose }: Props) {
  const [{ name, devices = [] }, keep] = useState<{ name?: string; devices?: BulkDeviceRow[] }>({});
  const handleBulkAdd = (sheet?: PickedSheet) => {
    const found = devicesOfSheet(sheet?.records ?? []);
    if ("problem" in found) notifyUser("error", found.problem);
    else keep({ name: sheet?.name, devices: found.devices });
  };
  return (
    <FormDrawer
      title="Bulk Add"
      okText="Add Devices"
      okDisabled={devices.length === 0}
      submit={() => outcomeOf(addDevices(client_id, { devices }))}
      doneText="Devices added successfully"
      onDone={fetchDeviceList}
      onClose={onClose}
    >
      <p className="device-drawer-hint">
        One device in each row, below the titles “Device serial no”, “Device type” and “Description”.
      </p>
      <SpreadsheetPicker
        fileName={name}
        onPick={handleBulkAdd}
        sample={{ name: "Sample_Devices.xlsx", load: () => sampleFile(device_types) }}
      />
      {name && devices.length === 0 && <FailedNotice isLine message="This sheet holds no devices." />}
      {devices.length > 0 && (
        <output className="device-drawer-hint">
          {devices.length === 1 ? "1 device" : `${devices.length} devices`} will be added.
        </output>
      )}
    </FormDrawer>
  );
}
