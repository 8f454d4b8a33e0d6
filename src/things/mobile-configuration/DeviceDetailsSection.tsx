import { useState } from "react";
import type { Named } from "@/data/records";
import { matches } from "@/data/searching";
import { AntCollapse } from "@/kit/controls/AntCollapse";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { AntTabs } from "@/kit/controls/AntTabs";
import { Checkbox, Input } from "@/kit/controls/plain";
import { plainText } from "@/kit/text/markup";
import {
  checkSelectAllCheckBox,
  handleCheckParams,
  handleSelectAll,
  tickedElsewhere,
  type Ticks,
} from "../assets/ticks";
import { byGroup, type Group, type Parameter } from "../shared/catalogue";
import { ConfigTemplateForm, type ConfigTemplateFormProps } from "../systems/ConfigTemplateForm";
import type { MobileDraft } from "./mobile-draft";

interface Props extends Pick<ConfigTemplateFormProps, "page" | "owner"> {
  draft: MobileDraft;
  /** At least one. */
  devices: Named[];
  change(change: (draft: MobileDraft) => MobileDraft): void;
}

export function DeviceDetailsSection({ draft, devices, change, ...form }: Props) {
  const [chosen, changeActiveDevice] = useState<string>();
  const [view, onConfigTabChange] = useState("General");
  const [search, onParamSearch] = useState("");
  const { ticks, catalogue } = draft.choice;
  const device = (devices.find(({ id }) => String(id) === chosen) ?? devices[0]!).id;
  const isCustom = draft.thing.fields.thingTemplate === "custom";
  // Not by its key: the entry of the latitude is called "Location" here.
  const nameOf = ({ name, destination_key }: Parameter) => plainText(name || destination_key);
  const isTicked = (group: Group, key: string) => Boolean(ticks[device]?.[group].includes(key));
  const setCheckedParams = (next: Ticks) =>
    change((now) => ({ ...now, choice: { ...now.choice, ticks: next } }));

  const panel = (group: Group, label: string) => ({
    key: group,
    label,
    children: (
      <div className="asset-ticks">
        <Input
          allowClear
          placeholder="search parameters"
          aria-label="search parameters"
          value={search}
          onChange={({ target }) => onParamSearch(target.value)}
        />
        {!search && (
          <Checkbox
            checked={checkSelectAllCheckBox(ticks, group, catalogue)}
            onChange={() => setCheckedParams(handleSelectAll(ticks, device, group, catalogue))}
          >
            Select All
          </Checkbox>
        )}
        <div className="asset-boxes">
          {catalogue[group]
            .map((one) => [one.destination_key, nameOf(one)] as const)
            .filter(([, name]) => matches(name, search))
            .map(([key, name]) => (
              <Checkbox
                key={key}
                checked={isTicked(group, key)}
                disabled={!isTicked(group, key) && tickedElsewhere(ticks, device, group).includes(key)}
                onChange={() => setCheckedParams(handleCheckParams(ticks, device, group, [key]))}
              >
                {name}
              </Checkbox>
            ))}
        </div>
      </div>
    ),
  });
  const derived = catalogue.derived.map(nameOf).join(", ");

  return (
    <>
      <h2>Device Details</h2>
      <AntTabs
        activeKey={String(device)}
        items={devices.map(({ id, name }) => ({ key: String(id), label: name }))}
        onChange={(key) => {
          changeActiveDevice(key);
          onConfigTabChange("General");
        }}
      />
      {isCustom && (
        <AntSegmented
          block
          aria-label="View"
          options={["General", "Device Config"]}
          value={view}
          onChange={onConfigTabChange}
        />
      )}
      {isCustom && view !== "General" ? (
        <ConfigTemplateForm
          {...form}
          thing={draft.thing.stored ?? {}}
          category={Number(draft.thing.fields.thingType)}
          active_device={device}
          catalogue={{
            ...catalogue,
            ...byGroup((group) =>
              catalogue[group].filter(({ destination_key }) => isTicked(group, destination_key)),
            ),
          }}
          edited={draft.systems}
          onChange={(edit) => change((now) => ({ ...now, systems: edit(now.systems) }))}
        />
      ) : (
        <AntCollapse
          defaultActiveKey="general"
          onChange={() => onParamSearch("")}
          items={[
            panel("general", "Select General Parameters"),
            panel("fault", "Select Fault Parameters"),
            ...(derived ? [{ key: "derived", label: "Derived Parameters", children: derived }] : []),
          ]}
        />
      )}
    </>
  );
}
