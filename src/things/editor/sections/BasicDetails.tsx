import { viewerOf } from "@/data/access";
import type { Named } from "@/data/records";
import { isPhone } from "@/data/screen";
import { isActiveStatus } from "@/data/things";
import { readStoredDate } from "@/data/time";
import type { DevicePageProps } from "@/devices";
import { withIsoDates } from "../../shared/machine-info";
import { type Change, withFields } from "../draft/changes";
import type { BasicFields, ThingDraft } from "../draft/draft";
import { withMachine } from "../draft/machine";
import { isGenerator, isGeneratorOnly, nameOf } from "../draft/record";
import { choicesOf, ViewEditDate, ViewEditSelect, ViewEditSwitch, ViewEditText } from "../fields";
import { type Basics, type Choices, partnersOf } from "../load";
import { checkUserisEndCustomer, checkVestrelCustomer } from "../parties";

interface Props {
  page: DevicePageProps;
  draft: ThingDraft;
  basics: Basics;
  choices: Choices;
  thingTypes: Named[];
  edit_mode: boolean;
  change(change: Change): void;
  onCustomer(id: number): void;
  onThingType(id: number): void;
  onThingTemplate(id: string): void;
}

export function BasicDetails({ page, draft, basics, choices, edit_mode, change, ...props }: Props) {
  const { fields, machine, stored } = draft;
  const set = (values: Partial<BasicFields>) => change((now) => withFields(now, values));
  const attribute = (name: string) => ({
    edit_mode,
    value: machine[name],
    onChange: (value: unknown) => change((now) => withMachine(now, { [name]: value })),
  });
  const customer = basics.customers.find(({ id }) => id === fields.customerName);
  const partners = partnersOf(basics, customer?.vendor_id, fields.vendorName);
  const renters = choices.renters?.filter(
    ({ id, status }) => isActiveStatus(status) || id === Number(stored?.rented_to),
  );
  const isQuick = draft.mode === "quick";
  const isIotGenerator = isGenerator(draft) && !isGeneratorOnly(draft);
  const ownName = { id: fields.customerName ?? 0, name: stored?.customer_name ?? "-" };
  const commissioned = withIsoDates(machine).commissioning_date;
  const isOwner = viewerOf(page).side === "owner";
  // The platform's own staff name a thing first, others once its type is chosen.
  const isNameFirst = isOwner || isQuick;
  // Without one, a generator is called after its serial number. Only a desk's "Add Asset" waits for a name all the same.
  const isNameRequired = (!stored && !isPhone()) || !nameOf(withFields(draft, { thingName: "" }));
  const name = (
    <ViewEditText
      edit_mode={edit_mode}
      label="Thing Name"
      isRequired={isNameRequired}
      placeholder="Type Thing Name"
      value={fields.thingName}
      onChange={(thingName) => set({ thingName })}
    />
  );
  const iotSwitch = !isQuick && (
    <ViewEditSwitch
      edit_mode={edit_mode}
      label="Enable IoT"
      value={fields.is_iot_enabled}
      onChange={(is_iot_enabled) => set({ is_iot_enabled })}
    />
  );
  return (
    <div className="thing-fields">
      {!checkUserisEndCustomer(page) && (
        <ViewEditSelect
          edit_mode={!stored}
          label="Customer Name"
          isRequired
          placeholder="Select Customer"
          value={fields.customerName}
          options={choicesOf(stored ? [customer ?? ownName] : basics.customers)}
          onChange={(id) => props.onCustomer(Number(id))}
        />
      )}
      <ViewEditSelect
        edit_mode={!stored}
        label="Thing Type"
        isRequired
        placeholder="Select Thing Type"
        value={fields.thingType}
        options={choicesOf(props.thingTypes)}
        onChange={(id) => props.onThingType(Number(id))}
      />
      {isNameFirst ? name : iotSwitch}
      {stored && draft.is_rental && !checkUserisEndCustomer(page) && (
        <ViewEditSelect
          edit_mode={edit_mode}
          label="Rented to"
          placeholder="Select Customer"
          allowClear
          value={fields.rented_to}
          options={choicesOf(renters)}
          onChange={(id) => set({ rented_to: Number(id) || undefined })}
        />
      )}
      {isNameFirst && iotSwitch}
      {(isIotGenerator || (isQuick && Boolean(choices.thingTemplates?.length))) && (
        <ViewEditSelect
          edit_mode={edit_mode}
          label="Thing template"
          placeholder="Select Template"
          value={fields.thingTemplate}
          options={[{ value: "custom", label: "Custom" }, ...choicesOf(choices.thingTemplates)]}
          onChange={(id = "custom") => props.onThingTemplate(id)}
        />
      )}
      {!isNameFirst && Boolean(fields.thingType) && name}
      {isOwner && !draft.is_rental && (isIotGenerator || isQuick) && (
        <ViewEditSelect
          edit_mode={edit_mode}
          label="Partner Name"
          placeholder="Select Partner Name"
          value={fields.vendorName}
          options={choicesOf(partners)}
          onChange={(id) => set({ vendorName: Number(id) })}
        />
      )}
      {isIotGenerator && (
        <>
          <ViewEditText
            label="Engine Serial No."
            placeholder="Type engine serial number"
            {...attribute("engine_sl_no")}
          />
          <ViewEditText
            label="Genset Serial No."
            placeholder="Type genset serial number"
            {...attribute("genset_sl_no")}
          />
        </>
      )}
      {checkVestrelCustomer(page) && (
        <ViewEditDate
          label="Commissioning Date"
          {...attribute("commissioning_date")}
          value={readStoredDate(String(commissioned)) || undefined}
        />
      )}
      {isGeneratorOnly(draft) && draft.device !== undefined && (
        <p className="thing-hint is-wide">
          Without IoT the asset is saved without its device and parameters.
        </p>
      )}
    </div>
  );
}
