import { uniqBy } from "es-toolkit";
import type { Fields } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { BackModal } from "@/kit/controls/BackModal";
import { plainText } from "@/kit/text/markup";
import { thingFormOptions } from "../../shared/form-options";
import { ViewEditSelect, ViewEditText } from "../fields";

interface Props {
  name: string;
  /** The catalogue's, which holds until another one is chosen. */
  unit?: string;
  values?: Fields;
  edit_mode: boolean;
  onChange(values: Fields): void;
  onClose(): void;
}

const units = { source_unit: "Data Receive Unit", destination_unit: "Data View Unit" };
const numbers = { range_min: "Min", range_max: "Max", offset: "Offset", multiplier: "Multiplier" };
const handlings = {
  range_filter_handling: "Out of Range Data",
  garbage_data_handling: "Garbage Data",
  zero_data_handling: "Zero Data",
  no_data_handling: "No Data",
};

/** How the values of one parameter are treated. */
export function ParameterSettings({ name, unit, values = {}, edit_mode, onChange, onClose }: Props) {
  const field = (key: string, label: string) => ({
    label,
    edit_mode,
    value: values[key],
    onChange: (value: unknown) => onChange({ ...values, [key]: value }),
  });
  const own = [unit, values["source_unit"], values["destination_unit"]].filter(Boolean).map(String);
  const unitOptions = uniqBy(
    [...own.map((value) => ({ value, label: plainText(value) })), ...thingFormOptions.data_units],
    ({ value }) => value,
  );
  return (
    <BackModal
      open
      centered
      title={name}
      footer={<AntButton onClick={onClose}>Close</AntButton>}
      onCancel={onClose}
    >
      <div className="thing-fields in-pairs">
        {Object.entries(units).map(([key, label]) => (
          <ViewEditSelect
            key={key}
            {...field(key, label)}
            value={values[key] ?? unit}
            options={unitOptions}
          />
        ))}
        {Object.entries(numbers).map(([key, label]) => (
          <ViewEditText key={key} {...field(key, label)} type="number" />
        ))}
        {Object.entries(handlings).map(([key, label]) => (
          <ViewEditSelect
            key={key}
            {...field(key, label)}
            allowClear
            options={thingFormOptions.data_handling}
          />
        ))}
      </div>
    </BackModal>
  );
}
