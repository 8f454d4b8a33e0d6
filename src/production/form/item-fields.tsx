import { range } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { isModelBased } from "../items/kinds";
import { versionsOf } from "../items/lookups";
import { isImei, needsImei } from "./checks";
import { withCard } from "./draft";
import { CheckedChoice, CheckedSelect, CheckedText, type Editing, FieldGroup, partOptions } from "./fields";
import { isExcluded, offeredParts, offeredSims } from "./parts";
import { SensorSlots } from "./sensor-fields";

const QrCodeField = ({ draft, change }: Editing) => (
  <CheckedText
    label="QR code (8 digit alphanumeric QR code in caps)"
    required
    className="production-code"
    placeholder="Please enter the QR code"
    value={draft.sl_no}
    error={draft.sl_no.length !== 8 && "Please enter 8 digit alphanumeric QR code"}
    onChange={(text) => change({ sl_no: text.trim() })}
  />
);

const ModelField = ({ draft, lookups, change }: Editing) => (
  <CheckedSelect
    label="Model"
    required
    allowClear
    placeholder="Please select model"
    options={listOf(lookups.types.product.get(draft.type_id!)?.models).map((model) => ({
      value: model.model_id,
      label: model.model_name,
    }))}
    value={draft.model_id}
    error={draft.model_id === undefined && "Please select a model"}
    onChange={(model_id) => change({ model_id })}
  />
);

const partGroups = {
  circuit: {
    title: "Circuits",
    slots: "circuit_types",
    chosen: "circuits",
    placeholder: "Please select circuit",
    missing: "Please select the circuit",
  },
  composite: {
    title: "Composite Items",
    slots: "composite_item_types",
    chosen: "composite_items",
    placeholder: "Please select composite item",
    missing: "Please select composite item",
  },
} as const;

function PartFields({
  of,
  draft,
  config,
  lookups,
  stock,
  change,
}: Editing & { of: keyof typeof partGroups }) {
  const group = partGroups[of];
  const chosen = draft[group.chosen];
  return (
    <FieldGroup title={group.title}>
      {listOf(config[group.slots]).map(({ id, required }) => {
        const isBarred = of === "composite" && isExcluded(id, chosen);
        const isNeeded = Boolean(required) && !draft.row && !isBarred;
        return (
          <CheckedSelect
            key={id}
            label={`${lookups.types[of].get(Number(id))?.name ?? ""} Serial no`}
            required={isNeeded}
            allowClear
            disabled={isBarred}
            placeholder={group.placeholder}
            options={partOptions(offeredParts(stock[of], [Number(id)], draft.row))}
            value={chosen[id]}
            error={isNeeded && !chosen[id] && group.missing}
            onChange={(part) => change({ [group.chosen]: { ...chosen, [id]: part } })}
          />
        );
      })}
    </FieldGroup>
  );
}

const ComponentFields = ({ draft: { components }, config, change }: Editing) => (
  <FieldGroup title="Components">
    {listOf(config.components)
      .filter(({ type }) => type === "single" || type === "multi")
      .map(({ key, name, type, options }) => (
        <CheckedChoice
          key={key}
          label={name}
          options={options}
          isMulti={type === "multi"}
          value={components[key]}
          onChange={(value) => change({ components: { ...components, [key]: value } })}
        />
      ))}
  </FieldGroup>
);

export function ProductFields(editing: Editing) {
  const { draft, config, lookups, change } = editing;
  const { row, type_id, sim_cards, sd_cards } = draft;
  return (
    <>
      {!row && (isModelBased(type_id) ? <ModelField {...editing} /> : <QrCodeField {...editing} />)}
      <PartFields of="circuit" {...editing} />
      <PartFields of="composite" {...editing} />
      {range(Number(config.no_of_sims) || 0).map((position) => (
        <CheckedSelect
          key={position}
          label={`Select SIM card ${position + 1}`}
          allowClear
          placeholder={`Please select the SIM card ${position + 1}`}
          options={offeredSims(draft, position, lookups.sim_card_list).map((sim) => ({
            value: sim,
            label: sim,
          }))}
          value={sim_cards[position] || undefined}
          onChange={(sim) => change({ sim_cards: withCard(sim_cards, position, sim) })}
        />
      ))}
      {range(Number(config.no_of_sd_cards) || 0).map((position) => (
        <CheckedText
          key={position}
          label="SD card "
          placeholder="Please enter the SD no"
          value={sd_cards[position] ?? ""}
          onChange={(text) => change({ sd_cards: withCard(sd_cards, position, text) })}
        />
      ))}
      <ComponentFields {...editing} />
    </>
  );
}

export const CompositeFields = (editing: Editing) => (
  <>
    {!editing.draft.row && <QrCodeField {...editing} />}
    <PartFields of="circuit" {...editing} />
    <ComponentFields {...editing} />
    <SensorSlots {...editing} />
  </>
);

export function CircuitFields({ draft, config, lookups, change }: Editing) {
  const versions = versionsOf(draft.type_id, lookups);
  return (
    <>
      {!draft.row && (
        <CheckedText
          label="Circuit Number"
          required
          placeholder="Please enter the circuit number"
          value={draft.sl_no}
          error={!draft.sl_no.trim() && "Please enter the circuit number"}
          onChange={(sl_no) => change({ sl_no })}
        />
      )}
      {needsImei(config) && (
        <CheckedText
          label="IMEI no"
          required
          inputMode="numeric"
          placeholder="Please enter IMEI no"
          value={draft.imei}
          error={!isImei(draft.imei) && "Please enter 15 digit numeric IMEI no."}
          onChange={(text) => change({ imei: text.replaceAll(/\s/g, "") })}
        />
      )}
      {versions.length > 0 && (
        <CheckedSelect
          label="Version"
          placeholder="Please select the version"
          options={versions.map(([value, label]) => ({ value, label }))}
          value={draft.version}
          onChange={(version) => change({ version })}
        />
      )}
      {draft.row && !needsImei(config) && versions.length === 0 && (
        <p>A circuit of this type has nothing that can be changed.</p>
      )}
    </>
  );
}
