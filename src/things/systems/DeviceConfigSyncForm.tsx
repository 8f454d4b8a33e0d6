import { useState } from "react";
import { AntTabs } from "@/kit/controls/AntTabs";
import { ConfigTemplateForm, type ConfigTemplateFormProps } from "./ConfigTemplateForm";
import { DeviceSync } from "./DeviceSync";

interface Props extends Omit<ConfigTemplateFormProps, "active_device" | "withoutParameters" | "children"> {
  /** At least one. */
  devices: { id: number; name: string }[];
}

/** The systems of each device of a thing, and whether the device runs what is stored for it. */
export function DeviceConfigSyncForm({ devices, ...form }: Props) {
  const [chosen, choose] = useState<string>();
  const { id: active, name } = devices.find(({ id }) => String(id) === chosen) ?? devices[0]!;
  return (
    <>
      <AntTabs
        activeKey={String(active)}
        onChange={choose}
        items={devices.map(({ id, name }) => ({ key: String(id), label: name }))}
      />
      <ConfigTemplateForm {...form} withoutParameters active_device={active}>
        <div className="device-config-head">
          <h2>System Settings</h2>
          <DeviceSync key={active} device_id={active} name={name} />
        </div>
      </ConfigTemplateForm>
    </>
  );
}
