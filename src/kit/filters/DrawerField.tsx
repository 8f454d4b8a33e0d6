import { endOf, startOf } from "@/data/time";
import { AntInput } from "@/kit/controls/AntInput";
import { classes } from "@/kit/controls/classes";
import { NumberInput } from "@/kit/controls/NumberInput";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { AdvancedSelect } from "./AdvancedSelect";
import { dateOperators, numberOperators, textOperators } from "./comparison";
import { type ComparedValue, ComparisonField } from "./ComparisonField";
import { DateItem } from "./DateItem";
import type { RangePickerConfig } from "./FilterSelectWithSearch";
import { ItemSelect } from "./ItemSelect";
import type { FilterValue } from "./items";
import { type GenericFilterItem, isComparison } from "./panel";

interface Props {
  /** With the drawer's value as `selectValue`. */
  item: GenericFilterItem;
  rangePickerConfig?: RangePickerConfig;
  onChange: (value: FilterValue) => void;
}

const DayField = ({ value, disabled, isSecond, onChange }: ComparedValue) => (
  <InstantPicker
    format="DD MMM YYYY"
    showNow={false}
    disabled={disabled}
    value={Number(value) || undefined}
    onChange={(at) => onChange(at === undefined ? "" : String((isSecond ? endOf : startOf)("day", at)))}
  />
);

function operatorsOf({ type, before_options, input_type }: GenericFilterItem) {
  if (type === "date_select") return dateOperators;
  if (before_options?.length) return before_options;
  return input_type === "text" ? textOperators : numberOperators;
}

function drawCompared(item: GenericFilterItem, compared: ComparedValue) {
  if (item.type === "date_select") return <DayField {...compared} />;
  if (item.input_type === "select") return <AdvancedSelect item={item} compared={compared} />;
  const input = {
    className: compared.isSecond ? "gnrc-after-input" : "filter-main-wrapper",
    "aria-label": typeof item.label === "string" ? item.label : item.placeholder,
    placeholder: compared.disabled ? "" : item.placeholder,
    disabled: compared.disabled,
    value: compared.value,
  };
  return item.input_type === "number" ? (
    <NumberInput {...input} onChange={compared.onChange} />
  ) : (
    <AntInput {...input} type={item.input_type} onChange={(event) => compared.onChange(event.target.value)} />
  );
}

function drawControl({ item, rangePickerConfig, onChange }: Props) {
  if (item.type === "date") {
    const { ranges, datePickerConfig } = rangePickerConfig ?? item;
    return <DateItem item={item} ranges={ranges} config={datePickerConfig} onChange={onChange} />;
  }
  if (!isComparison(item)) {
    return item.optionData?.length ? (
      <ItemSelect item={{ ...item, showSearch: true }} onChange={onChange} />
    ) : null;
  }
  return (
    <ComparisonField
      name={typeof item.label === "string" ? item.label : ""}
      value={item.selectValue}
      operators={operatorsOf(item)}
      showOperator={item.type === "date_select" || item.selectBefore}
      onChange={onChange}
      drawValue={(compared) => drawCompared(item, compared)}
    />
  );
}

/** A filter as the drawer shows it: under its label, with all it can compare. */
export function DrawerField(props: Props) {
  const control = drawControl(props);
  if (!control) return null;
  return (
    <div className={classes("total-select-filter", isComparison(props.item) && "double-select-input-field")}>
      <div className="label">{props.item.label}</div>
      <div className="total-select-div">{control}</div>
    </div>
  );
}
