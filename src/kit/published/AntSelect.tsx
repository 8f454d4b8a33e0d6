import type { ReactNode } from "react";
import { omit } from "es-toolkit";
import { AntSelect as PlainSelect, type AntSelectProps } from "@/kit/controls/AntSelect";
import { classes } from "@/kit/controls/classes";
import { spokenLabel } from "@/kit/controls/spoken-label";
import { type GroupedOptions, groupsOf, idOf, shownValues } from "./grouped-options";
import { LabelledRow } from "./LabelledRow";
import { optimizable } from "./optimizable";
import { type SelectDescription, SelectGroup, type SelectGroupProps } from "./SelectGroup";
import "./controls.css";

export interface SelectsProps extends Omit<SelectGroupProps, "className" | "label"> {
  select_button?: { label?: ReactNode[]; select_option?: SelectDescription[]; show_block?: boolean };
}

interface Props extends AntSelectProps, SelectsProps {
  /** Any value makes it the labelled group that `select_button` describes; "dotted" changes its look. */
  type?: string;
  /** Choices under group titles; `onChange` then reports ids. */
  options_data?: GroupedOptions;
}

function LabelledSelects({ type, className, select_button, select_option, ...group }: Props) {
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

function GroupedSelect({ options_data = {}, value, onChange, children: _children, ...select }: Props) {
  const isMultiple = select.mode === "multiple" || select.mode === "tags";
  const shown = shownValues(options_data, value);
  const report = (chosen: string | string[] | undefined) => {
    if (isMultiple) onChange?.((chosen as string[]).map(idOf));
    else onChange?.(chosen === undefined ? undefined : idOf(chosen as string));
  };
  return (
    <PlainSelect
      {...select}
      {...(shown && { value: isMultiple ? shown : shown[0] })}
      options={groupsOf(options_data)}
      onChange={report}
    />
  );
}

function AnySelect(props: Props) {
  if (props.type) return <LabelledSelects {...props} />;
  const select = omit(props, ["select_button", "select_option", "select_value", "onSelectChange"]);
  return props.options_data ? <GroupedSelect {...select} /> : <PlainSelect {...select} />;
}

/** A select, also of choices under group titles, or a labelled row of selects. */
export const AntSelect = optimizable(AnySelect);
