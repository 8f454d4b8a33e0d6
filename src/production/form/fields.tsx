import type { ComponentProps, ReactNode } from "react";
import { searchByLabel } from "@/kit/controls/options";
import { listOf } from "@/data/lenient";
import type { ProductionTypeConfig } from "@/data/records";
import { NumberInput } from "@/kit/controls/NumberInput";
import { Checkbox, Input, type InputProps, Radio, Select } from "@/kit/controls/plain";
import { CheckedField } from "@/kit/forms/CheckedField";
import type { ProductionLookups } from "../items/lookups";
import type { InventoryRow, Stock } from "../items/rows";
import type { ItemDraft } from "./draft";

/** What every group of fields gets. */
export interface Editing {
  /** What the form began with. */
  first: ItemDraft;
  draft: ItemDraft;
  /** Of the draft's type. */
  config: ProductionTypeConfig;
  lookups: ProductionLookups;
  stock: Stock;
  change(change: Partial<ItemDraft>): void;
}

interface FieldProps<Value> extends Omit<ComponentProps<typeof CheckedField>, "children"> {
  value: Value;
}

interface TextProps extends FieldProps<string>, Pick<InputProps, "placeholder" | "inputMode"> {
  isNumber?: boolean;
  onChange(text: string): void;
}

export const CheckedText = ({ placeholder, isNumber, inputMode, onChange, ...field }: TextProps) => (
  <CheckedField {...field}>
    {isNumber ? (
      <NumberInput placeholder={placeholder} value={field.value} onChange={onChange} />
    ) : (
      <Input
        placeholder={placeholder}
        inputMode={inputMode}
        autoComplete="off"
        value={field.value}
        onChange={(event) => onChange(event.target.value)}
      />
    )}
  </CheckedField>
);

interface SelectProps<Value> extends FieldProps<Value | undefined> {
  options: { value: Value; label: string }[];
  placeholder: string;
  allowClear?: boolean;
  disabled?: boolean;
  defaultActiveFirstOption?: boolean;
  onChange(value: Value | undefined): void;
}

export function CheckedSelect<Value extends string | number>(props: SelectProps<Value>) {
  const { options, placeholder, allowClear, disabled, defaultActiveFirstOption, onChange, ...field } = props;
  return (
    <CheckedField {...field}>
      <Select<Value>
        {...{ options, placeholder, allowClear, disabled, defaultActiveFirstOption }}
        showSearch={searchByLabel}
        value={field.value}
        onChange={(value) => onChange(value)}
      />
    </CheckedField>
  );
}

export const partOptions = (parts: InventoryRow[]) =>
  parts.map(({ id, sl_no }) => ({ value: id, label: sl_no }));

interface ChoiceProps extends FieldProps<unknown> {
  options?: string[];
  isMulti?: boolean;
  onChange(value: string | string[]): void;
}

export const CheckedChoice = ({ options, isMulti, onChange, ...field }: ChoiceProps) => (
  <CheckedField {...field}>
    {isMulti ? (
      <Checkbox.Group options={listOf(options)} value={listOf(field.value as string[])} onChange={onChange} />
    ) : (
      <Radio.Group
        options={listOf(options)}
        value={field.value}
        onChange={(event) => onChange(event.target.value as string)}
      />
    )}
  </CheckedField>
);

/** Fields under a heading; nothing where there are none. */
export const FieldGroup = ({ title, children }: { title: string; children: ReactNode[] }) =>
  children.length > 0 && (
    <section className="production-fields">
      <h3>{title}</h3>
      {children}
    </section>
  );
