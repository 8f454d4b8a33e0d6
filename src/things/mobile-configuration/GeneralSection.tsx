import { pick } from "es-toolkit";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { searchByLabel } from "@/kit/controls/options";
import { onlyOf } from "@/data/only";
import type { Fields, ThingTemplateData } from "@/data/records";
import { Select } from "@/kit/controls/plain";
import { notifyUser } from "@/kit/feedback/notify-user";
import { withFields } from "../editor/draft/changes";
import { withMachine, withTemplateMachine } from "../editor/draft/machine";
import { isGenerator } from "../editor/draft/record";
import type { Choices } from "../editor/load";
import { templateDataOf } from "../shared/machine-info";
import { deviceName } from "../shared/owners";
import { ViewEditField } from "../shared/ViewEditField";
import { namedChoices, type SettingField } from "../systems/fields";
import { SettingFields } from "../systems/SettingFields";
import type { CustomerData } from "./load";
import { type MobileDraft, processData, withDevices, withTemplateTicks } from "./mobile-draft";

/**
 * A new thing of another customer or type keeps what was typed, and its type where that is offered. A single type
 * is chosen at once.
 */
export function withOwner(
  draft: MobileDraft,
  data: CustomerData,
  customerName?: number,
  type = draft.thing.fields.thingType,
): MobileDraft {
  const types = data.typesOf(customerName);
  const thingType = (types.find(({ id }) => id === type) ?? onlyOf(types))?.id;
  const fresh = processData(
    undefined,
    data.categories.find(({ id }) => Number(id) === thingType),
  );
  const vendorName = data.partnerOf(customerName);
  const fields = { ...draft.thing.fields, customerName, vendorName, thingType, thingTemplate: "custom" };
  const thing = { ...fresh.thing, is_rental: draft.thing.is_rental, fields };
  const numbers = isGenerator(thing) ? pick(draft.thing.machine, ["engine_sl_no", "genset_sl_no"]) : {};
  return { ...fresh, thing: withMachine(thing, numbers) };
}

const templateDataIn = ({ thingTemplates }: Choices, template: string) =>
  templateDataOf<ThingTemplateData>(thingTemplates?.find(({ id }) => String(id) === template));

function withThingTemplate(draft: MobileDraft, thingTemplate: string, choices: Choices): MobileDraft {
  const { machineTemplates, forms } = choices;
  const data = templateDataIn(choices, thingTemplate);
  const chosen = withFields(draft.thing, { thingTemplate });
  const thing =
    thingTemplate === "custom" ? chosen : withTemplateMachine(chosen, { data, machineTemplates, forms });
  return withTemplateTicks({ ...draft, thing }, data);
}

interface Props {
  draft: MobileDraft;
  data: CustomerData;
  choices: Choices;
  /** The signed-in client holds the thing itself. */
  isOwn: boolean;
  change(change: (draft: MobileDraft) => MobileDraft): void;
}

export function GeneralSection({ draft: { thing, choice }, data, choices, isOwn, change }: Props) {
  const isLocked = Boolean(thing.stored);
  const types = isLocked ? data.categories : data.typesOf(thing.fields.customerName);
  const fields: SettingField[] = [
    ...(isOwn
      ? []
      : [{ name: "customerName", label: "Customer", options: namedChoices(data.customers), isLocked }]),
    { name: "thingType", label: "Thing Type", options: namedChoices(types), isLocked },
    { name: "thingName", label: "Thing Name" },
    ...(isGenerator(thing)
      ? [
          { name: "engine_sl_no", label: "Engine Sl. No." },
          { name: "genset_sl_no", label: "Genset Sl. No." },
        ]
      : []),
    { name: "latitude", label: "Latitude", kind: "latitude" },
    { name: "longitude", label: "Longitude", kind: "longitude" },
    {
      name: "thingTemplate",
      label: "Thing Template",
      options: [{ value: "custom", label: "Custom" }, ...namedChoices(choices.thingTemplates)],
      isLocked,
    },
  ];

  const onhandleValuesChange = (changed: Fields) =>
    change((now) => {
      const { customerName } = now.thing.fields;
      if ("customerName" in changed) return withOwner(now, data, Number(changed["customerName"]));
      if ("thingType" in changed) return withOwner(now, data, customerName, Number(changed["thingType"]));
      if ("thingTemplate" in changed)
        return withThingTemplate(now, String(changed["thingTemplate"]), choices);
      const isSerial = "engine_sl_no" in changed || "genset_sl_no" in changed;
      return {
        ...now,
        thing: isSerial ? withMachine(now.thing, changed) : withFields(now.thing, changed),
      };
    });

  const handleChangeDeviceForm = (devices: number[]) =>
    change((now) => {
      const next = withDevices(now, devices);
      const isFirst = !isLocked && devices.length === 1 && Object.keys(next.choice.ticks).length === 0;
      // What the machine is was filled with the choice of the template, and may have been corrected since.
      return isFirst
        ? withTemplateTicks(next, templateDataIn(choices, now.thing.fields.thingTemplate))
        : next;
    });

  const switchIot = (is_iot_enabled: boolean) =>
    !is_iot_enabled && choice.devices.length > 0
      ? notifyUser("error", "Please De-link Device to disable IoT")
      : onhandleValuesChange({ is_iot_enabled });

  const groups = Object.entries({ Assigned: choices.assigned, Unassigned: choices.unassigned });
  return (
    <>
      <SettingFields
        edit_mode
        fields={fields}
        values={{ ...thing.machine, ...thing.fields }}
        onChange={onhandleValuesChange}
      />
      <ViewEditField edit_mode label="IoT Enabled" value={thing.fields.is_iot_enabled}>
        <AntSwitch checked={thing.fields.is_iot_enabled} onChange={switchIot} />
      </ViewEditField>
      <Select
        mode="multiple"
        aria-label="Devices"
        placeholder="Select Devices"
        disabled={!thing.fields.is_iot_enabled}
        showSearch={searchByLabel}
        options={groups.map(([label, devices]) => ({
          label,
          options: devices?.map((one) => ({ value: one.id, label: deviceName(one) })),
        }))}
        value={choice.devices}
        onChange={handleChangeDeviceForm}
      />
    </>
  );
}
