import { backToStored } from "@/data/back-to-stored";
import { listOf, readsAsNumber } from "@/data/lenient";
import type { SensorSlot } from "@/data/records";
import { Checkbox } from "@/kit/controls/plain";
import { FormattedText } from "@/kit/text/FormattedText";
import { calibrationColumns, gasSetsOf } from "../items/lookups";
import { recordIn } from "../items/rows";
import { sensorTypesOf } from "../items/sensor-slots";
import { CheckedChoice, CheckedSelect, CheckedText, type Editing, FieldGroup, partOptions } from "./fields";
import { offeredParts } from "./parts";
import { lacksSensor, missingFieldsOf, type SlotDraft, withTick } from "./slot-draft";

const CalibrationField = (props: { label: string; value: unknown; onChange(text: string): void }) => (
  <CheckedText
    label={<FormattedText text={props.label} />}
    required
    isNumber
    value={String(props.value ?? "")}
    error={!readsAsNumber(props.value) && "Please enter the value"}
    onChange={props.onChange}
  />
);

export function SensorFields({ first, draft, lookups, change }: Editing) {
  const { type_id, sl_no, gasSet, sensor_value } = draft;
  const sets = gasSetsOf(type_id);
  const enter = (key: string, value: unknown) => change({ sensor_value: { ...sensor_value, [key]: value } });
  const chooseGases = (chosen?: string) =>
    change(backToStored({ ...draft, gasSet: chosen, sensor_value: {} }, first, ["gasSet"], ["sensor_value"]));
  return (
    <>
      <CheckedText
        label="Serial No."
        required
        value={sl_no}
        error={!sl_no.trim() && "Please enter the serial no."}
        onChange={(sl_no) => change({ sl_no })}
      />
      {sets.size > 0 && (
        <CheckedSelect
          label="Gases"
          required
          placeholder="Please select the gases"
          options={[...sets.keys()].map((name) => ({ value: name, label: name }))}
          value={gasSet}
          error={!gasSet && "Please select the gases"}
          onChange={chooseGases}
        />
      )}
      {sets.get(gasSet ?? "")?.map((gas) => (
        <fieldset key={`${gasSet} ${gas}`} className="production-gas">
          <legend>
            <FormattedText text={lookups.gasNames.get(gas) ?? gas} />
          </legend>
          {calibrationColumns.map((column) => (
            <CalibrationField
              key={column}
              label={lookups.columnNames.get(column) ?? column}
              value={recordIn(sensor_value[gas])[column]}
              onChange={(text) => enter(gas, { ...recordIn(sensor_value[gas]), [column]: text })}
            />
          ))}
        </fieldset>
      ))}
      {type_id === lookups.o2_id && (
        <CalibrationField
          label="V Offset"
          value={sensor_value["v_offset"]}
          onChange={(text) => enter("v_offset", text)}
        />
      )}
    </>
  );
}

interface SlotProps extends Editing {
  slot: SensorSlot;
  entered: SlotDraft;
  onChange(entered: SlotDraft): void;
}

function SlotDetails({ slot, entered, draft, stock, onChange }: SlotProps) {
  const types = sensorTypesOf(slot);
  // One sensor goes into one slot.
  const taken = Object.values(draft.slots).map((other) => other !== entered && other?.sensor?.id);
  const sensors = offeredParts(stock.sensor, types, draft.row).filter(({ id }) => !taken.includes(id));
  const missing = missingFieldsOf(slot, entered);
  const enter = (key: string, value: unknown) =>
    onChange({ ...entered, fields: { ...entered.fields, [key]: value } });
  const choose = (id?: number) => {
    const type_id = sensors.find((sensor) => sensor.id === id)?.all_data.type_id;
    onChange({ ...entered, sensor: id && type_id ? { id, type_id } : undefined });
  };
  return (
    <div className="production-slot-details">
      {types.length > 0 && (
        <CheckedSelect
          label={`${slot.name} Serial no`}
          required={Boolean(slot.sensor_details_required)}
          allowClear
          placeholder="Please select a sensor"
          options={partOptions(sensors)}
          value={entered.sensor?.id}
          error={lacksSensor(slot, entered) && "Please select a sensor"}
          onChange={choose}
        />
      )}
      {listOf(slot.types).length > 0 && (
        <CheckedChoice
          label="Type"
          options={slot.types}
          value={entered.fields?.["type"]}
          error={missing.includes("type") && "Please select the type"}
          onChange={(type) => enter("type", type)}
        />
      )}
      {listOf(slot.required_fields).map(({ key, name }) => (
        <CheckedText
          key={key}
          label={name}
          required
          placeholder={`Please enter the ${name}`}
          value={String(entered.fields?.[key] ?? "")}
          error={missing.includes(key) && `Please enter the ${name}`}
          onChange={(text) => enter(key, text)}
        />
      ))}
    </div>
  );
}

/** Which sensors a composite item has; a ticked slot asks for its details. */
export function SensorSlots(editing: Editing) {
  const { first, draft, config, change } = editing;
  return (
    <FieldGroup title="Sensors">
      {listOf(config.sensors).map((slot) => {
        const entered = draft.slots[slot.key];
        const onChange = (next: SlotDraft) => change({ slots: { ...draft.slots, [slot.key]: next } });
        return (
          <div key={slot.key} className="production-slot">
            <Checkbox
              checked={Boolean(entered)}
              onChange={(event) =>
                change({ slots: withTick(draft.slots, slot.key, event.target.checked, first.slots) })
              }
            >
              <FormattedText text={slot.name} />
            </Checkbox>
            {entered && <SlotDetails {...editing} slot={slot} entered={entered} onChange={onChange} />}
          </div>
        );
      })}
    </FieldGroup>
  );
}
