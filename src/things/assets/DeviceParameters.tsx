import { useState } from "react";
import { omit } from "es-toolkit";
import type { Named } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTabs } from "@/kit/controls/AntTabs";
import { classes } from "@/kit/controls/classes";
import { asOption, searchByLabelOrId } from "@/kit/controls/options";
import { Checkbox, Select } from "@/kit/controls/plain";
import { askFirst } from "@/kit/feedback/ask-first";
import { byGroup, type Group, groups, parameterName } from "../shared/catalogue";
import {
  checkAllDerviredParams,
  checkSelectAllCheckBox,
  type DeviceChoice,
  handleCheckParams,
  handleSelectAll,
  tickedElsewhere,
  withDevice,
} from "./ticks";

const FIRST = 8;

const headings = {
  general: "Select Parameters for the Device",
  fault: "Select Fault Parameters for the Device",
};

interface Props {
  choice: DeviceChoice;
  options: Named[];
  onChange(changed: Partial<DeviceChoice>): void;
}

export const getTabName = (options: Named[], device: number) =>
  options.find(({ id }) => id === device)?.name ?? String(device);

export function DevicePicker({ choice, stored, options, onChange }: Props & { stored?: DeviceChoice }) {
  const { devices, ticks } = choice;
  const handleChangeDeviceForm = (picked: number[]) => {
    const removed = devices.find((device) => !picked.includes(device));
    const added = picked.find((device) => !devices.includes(device));
    if (added !== undefined) return onChange(withDevice(choice, added, stored));
    if (removed === undefined) return;
    const name = getTabName(options, removed);
    askFirst({
      title: `Delete ${name}`,
      about: name,
      content: `Are you sure you want to delete ${name} from the device list?`,
      okText: "Delete",
      isDangerous: true,
      onOk: () => onChange({ devices: picked, ticks: omit(ticks, [removed]) }),
    });
  };
  return (
    <div className="thing-field">
      <span className="thing-field-label">Add Devices</span>
      <Select
        mode="multiple"
        aria-label="Add Devices"
        placeholder="Select Devices"
        showSearch={searchByLabelOrId}
        options={options.map(asOption)}
        value={devices}
        onChange={handleChangeDeviceForm}
      />
    </div>
  );
}

interface TickProps extends Props {
  /** Lists without parameters have their headings, too. */
  withEmpty?: boolean;
}

/** One tab for each picked device, on which the parameters that it provides are ticked. */
export function DeviceParameters({ choice, options, withEmpty, onChange }: TickProps) {
  const { devices, ticks, catalogue } = choice;
  const [chosen, choose] = useState<string>();
  const [isExpanded, expand] = useState(byGroup(() => false));
  const device = devices.find((id) => String(id) === chosen) ?? devices[0];
  // Once a device that was taken out is picked again, its tab would open by itself, and take the next ticks.
  if (chosen && chosen !== String(device)) choose(undefined);
  if (device === undefined || (catalogue.byKey.size === 0 && !withEmpty)) return null;
  const derived = checkAllDerviredParams(ticks, catalogue).map(({ key }) => key);

  const list = (group: Group) => {
    const all = catalogue[group];
    const taken = tickedElsewhere(ticks, device, group);
    return (
      <section key={group} className="asset-ticks" aria-label={headings[group]}>
        <h2>{headings[group]}</h2>
        <Checkbox
          checked={checkSelectAllCheckBox(ticks, group, catalogue)}
          onChange={() => onChange({ ticks: handleSelectAll(ticks, device, group, catalogue) })}
        >
          Select All
        </Checkbox>
        <div className="asset-boxes">
          {all.slice(0, isExpanded[group] ? undefined : FIRST).map(({ destination_key: key }) => {
            const checked = ticks[device]?.[group].includes(key);
            return (
              <Checkbox
                key={key}
                checked={checked}
                disabled={!checked && taken.includes(key)}
                onChange={() => onChange({ ticks: handleCheckParams(ticks, device, group, [key]) })}
              >
                {parameterName(catalogue, key)}
              </Checkbox>
            );
          })}
        </div>
        {all.length > FIRST && (
          <p className="thing-hint">
            {!isExpanded[group] && `+${all.length - FIRST} parameters`}
            <AntButton type="link" onClick={() => expand({ ...isExpanded, [group]: !isExpanded[group] })}>
              {isExpanded[group] ? "View Less" : "View More"}
            </AntButton>
          </p>
        )}
      </section>
    );
  };

  return (
    <div className="asset-parameters">
      <div className="klvr-card">
        <AntTabs
          activeKey={String(device)}
          onChange={choose}
          items={devices.map((id) => ({ key: String(id), label: getTabName(options, id) }))}
        />
        {groups.filter((group) => withEmpty || catalogue[group].length > 0).map(list)}
      </div>
      <section className="klvr-card asset-derived">
        <h2>Derived Parameters</h2>
        <ul>
          {catalogue.derived.map(({ destination_key: key }) => (
            <li key={key} className={classes(derived.includes(key) && "is-selected")}>
              {parameterName(catalogue, key)}
            </li>
          ))}
        </ul>
      </section>
    </div>
  );
}
