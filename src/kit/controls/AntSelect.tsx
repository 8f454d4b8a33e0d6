import type { ReactNode, Ref } from "react";
import type { RefSelectProps, SelectProps } from "antd";
import type { DefaultOptionType } from "antd/es/select";
import type { AntOptionProps } from "./AntOption";
import { classes } from "./classes";
import { elementsOf } from "./elements";
import { type GroupedOptions, groupsOf, idOf, shownValues } from "./grouped-options";
import { kitControl } from "./kit-control";
import { LabelledRow } from "./LabelledRow";
import { Select } from "./Select";
import { spokenLabel } from "./spoken-label";
import { type SelectDescription, SelectGroup, type SelectGroupProps } from "./SelectGroup";

export interface AntSelectProps
  extends Omit<SelectProps, "mode">, Omit<SelectGroupProps, "className" | "label"> {
  ref?: Ref<RefSelectProps>;
  mode?: "multiple" | "tags" | "single";
  /** Any value makes it the labelled group that `select_button` describes; "dotted" changes its look. */
  type?: string;
  select_button?: { label?: ReactNode[]; select_option?: SelectDescription[]; show_block?: boolean };
  /** Choices under group titles; `onChange` then reports ids. */
  options_data?: GroupedOptions;
}

const loadingOptions = [{ value: "loading", label: "Loading...", disabled: true }];

const optionsOf = (children: ReactNode) =>
  elementsOf<AntOptionProps>(children).map(
    ({ props }) => ({ ...props, label: props.children }) as DefaultOptionType,
  );

function LabelledSelects({ type, className, select_button, select_option, ...group }: AntSelectProps) {
  const row = type === "dotted" ? "label-with-select-dotted" : "label-with-select";
  const labelled = Boolean(select_button?.label?.length);
  return (
    <LabelledRow
      className={labelled ? classes(row, className) : row}
      labelClass="flex-label"
      contentClass="cust-select"
      label={select_button?.label}
      above={select_button?.show_block}
    >
      <SelectGroup
        className="select-container"
        select_option={labelled ? select_button?.select_option : select_option}
        select_value={group.select_value}
        label={spokenLabel(...(select_button?.label ?? []))}
        onSelectChange={group.onSelectChange}
      />
    </LabelledRow>
  );
}

function GroupedSelect({ options_data = {}, value, onChange, mode, loading, ...select }: AntSelectProps) {
  const shown = shownValues(options_data, value);
  const report = (chosen: string | string[] | undefined) => {
    if (mode === "multiple" || mode === "tags") onChange?.((chosen as string[]).map(idOf));
    else onChange?.(chosen === undefined ? undefined : idOf(chosen as string));
  };
  return (
    <Select
      {...select}
      {...(shown && { value: mode === "single" || !mode ? shown[0] : shown })}
      mode={mode === "single" ? undefined : mode}
      options={loading ? loadingOptions : groupsOf(options_data)}
      onChange={report}
    />
  );
}

function AnySelect(props: AntSelectProps) {
  if (props.type) return <LabelledSelects {...props} />;
  const {
    select_button: _button,
    select_option: _options,
    select_value: _value,
    onSelectChange: _change,
    className,
    dropdownClassName,
    dropdownStyle,
    ...rest
  } = props;
  const select = {
    // A control with an id has a label of its own.
    "aria-label": rest.id ? undefined : spokenLabel(rest.placeholder),
    classNames: { popup: { root: dropdownClassName } },
    styles: { popup: { root: dropdownStyle } },
    ...rest,
    className: classes("select-button", className),
  };
  if (props.options_data) return <GroupedSelect {...select} />;
  const { loading, children, options, mode, ...plain } = select;
  return (
    <Select
      {...plain}
      mode={mode === "single" ? undefined : mode}
      options={loading ? loadingOptions : children ? optionsOf(children) : options}
    />
  );
}

/** Takes its choices as `AntOption` children, as `options`, or grouped as `options_data`. */
export const AntSelect = kitControl(AnySelect);
