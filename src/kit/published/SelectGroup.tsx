import { isBlank } from "@/data/lenient";
import { searchByLabel } from "@/kit/controls/options";
import { Select } from "@/kit/controls/Select";

export type SelectValue = string | number | null | undefined | (string | number)[];

export interface SelectDescription {
  options?: { value: string | number; name: string }[];
  show_search?: boolean;
  disabled?: boolean;
  allow_clear?: boolean;
  mode?: string;
  show_arrow?: boolean;
}

export interface SelectGroupProps {
  select_option?: SelectDescription[];
  /** One value, or list of values, per select. */
  select_value?: SelectValue[];
  onSelectChange?: (value: SelectValue, index: number) => void;
  /** For screen readers. */
  label?: string;
  className?: string;
}

export const SelectGroup = ({
  select_option = [],
  select_value,
  onSelectChange,
  label,
  className,
}: SelectGroupProps) => (
  <div className={className ?? ""}>
    {select_option.map((select, index) => (
      <Select<SelectValue>
        // Selects are told apart by their place alone, as are their values.
        // oxlint-disable-next-line react/no-array-index-key
        key={index}
        className="select-button"
        aria-label={label}
        value={isBlank(select_value?.[index]) ? [] : select_value?.[index]}
        options={select.options?.map(({ value, name }) => ({ value, label: name, title: name }))}
        showSearch={select.show_search && searchByLabel}
        disabled={select.disabled}
        allowClear={select.allow_clear}
        mode={select.mode ? "multiple" : undefined}
        suffix={select.show_arrow ? undefined : null}
        onChange={(value) => onSelectChange?.(value, index)}
      />
    ))}
  </div>
);
