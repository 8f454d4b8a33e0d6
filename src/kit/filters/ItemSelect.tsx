import { useMemo } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import { searchByTitle } from "@/kit/controls/options";
import { Select } from "@/kit/controls/Select";
import { isTouchScreen } from "@/kit/controls/touch";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import { countText, type FilterItem, type FilterValue, isSet, valuesOf } from "./items";

interface Props {
  item: FilterItem;
  disabled?: boolean;
  onChange: (value: FilterValue) => void;
}

function optionsOf({ optionData, sorted, selectedLabel }: FilterItem) {
  const options = listOf(optionData).map(({ value, title = String(value), disabled }) => ({
    value,
    title: plainText(title),
    label: <FormattedText text={title} />,
    disabled,
    selectedLabel,
  }));
  return sorted ? sortBy(options, ["title"]) : options;
}

/** As many options as a list shows at once: among these, a phone's keyboard would only be in the way. */
const FEW = 8;

const nameOf = ({ label, placeholder }: FilterItem) =>
  (typeof label === "string" && label) || placeholder || "Filter";

/** The select of a filter: of one value, or of several that it only counts. */
export function ItemSelect({ item, disabled, onChange }: Props) {
  const { optionData, sorted, selectedLabel, selectValue, multiSelect, showSearch = true } = item;
  const options = useMemo(
    () => optionsOf({ optionData, sorted, selectedLabel }),
    [optionData, sorted, selectedLabel],
  );
  // Addresses carry ids as texts.
  const known = (value: FilterValue) =>
    options.find((option) => String(option.value) === String(value))?.value ?? value;
  const shown = multiSelect ? valuesOf(selectValue).map(known) : known(selectValue);
  return (
    <Select<FilterValue>
      className={classes(
        "filter-drop",
        item.className,
        isSet(selectValue) && "selected",
        multiSelect && `multiple-select-drop ${item.filterType ?? ""}`,
      )}
      aria-label={nameOf(item)}
      mode={multiSelect ? "multiple" : undefined}
      maxTagCount={multiSelect ? 0 : undefined}
      maxTagPlaceholder={countText(item)}
      options={options}
      optionLabelProp={item.optionLabelProp}
      // Names are longer than the selects of a phone are wide.
      popupMatchSelectWidth={280}
      prefix={item.is_search_type ? <SearchOutlined /> : <FilterOutlined className="filter-icon" />}
      suffix={item.is_search_type ? null : undefined}
      showSearch={showSearch && !(isTouchScreen && options.length <= FEW) && searchByTitle}
      allowClear={item.allowClear}
      loading={item.loading}
      disabled={item.disabled || item.loading || disabled}
      placeholder={item.placeholder}
      value={isSet(selectValue) ? (shown as FilterValue) : null}
      onChange={onChange}
    />
  );
}
