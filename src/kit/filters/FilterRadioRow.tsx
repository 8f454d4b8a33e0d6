import { Radio } from "antd";
import { listOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import type { FilterOption } from "./items";

export interface FilterRadio {
  optionList?: FilterOption[];
  /** The first option is chosen when missing. */
  radioValue?: string | number;
  className?: string;
}

interface Props extends FilterRadio {
  disabled?: boolean;
  onChange?: (value: string | number) => void;
}

/** One choice out of a few as a row of buttons. */
export function FilterRadioRow({ optionList, radioValue, className, disabled, onChange }: Props) {
  const options = listOf(optionList);
  if (options.length < 2) return null;
  return (
    <div className={classes("filter-radio-container", className)}>
      <Radio.Group
        optionType="button"
        buttonStyle="solid"
        size="small"
        options={options.map(({ value, title }) => ({ value, label: title, disabled }))}
        value={radioValue === undefined || radioValue === "" ? options[0]!.value : radioValue}
        onChange={(event) => onChange?.(event.target.value as string | number)}
      />
    </div>
  );
}
