import type { SelectProps } from "antd";
import { listOf } from "@/data/lenient";
import { searchByTitle } from "@/kit/controls/options";
import { Select } from "@/kit/controls/Select";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import { Chip } from "./Chip";
import { readList } from "./comparison";
import type { ComparedValue } from "./ComparisonField";
import type { GenericFilterItem } from "./panel";

interface Props {
  item: GenericFilterItem;
  compared: ComparedValue;
}

type OptionValue = string | number;

const tagDrawerOf =
  ({ optionData, tagWiseData = {} }: GenericFilterItem): NonNullable<SelectProps["tagRender"]> =>
  ({ value, onClose }) => {
    const { tag_name, tag_color } = tagWiseData[String(value)] ?? {};
    const title = listOf(optionData).find((option) => option.value === value)?.title;
    return (
      // A press on a tag is not meant for the list behind it.
      <span role="presentation" onMouseDown={(event) => event.stopPropagation()}>
        <Chip text={tag_name ?? title ?? String(value)} colour={tag_color} onClose={onClose} />
      </span>
    );
  };

/** Choices to compare with; several show as tags in their own colours. */
export function AdvancedSelect({ item, compared }: Props) {
  const { placeholder } = item;
  const isList = item.select_mode === "multiple";
  const report = (chosen: OptionValue | OptionValue[] | null | undefined) => {
    if (Array.isArray(chosen)) compared.onChange(chosen.length ? JSON.stringify(chosen) : "");
    else compared.onChange(String(chosen ?? ""));
  };
  return (
    <Select<OptionValue | OptionValue[] | null>
      aria-label={placeholder}
      mode={isList ? "multiple" : undefined}
      options={listOf(item.optionData).map(({ value, title = String(value) }) => ({
        value,
        title: plainText(title),
        label: <FormattedText text={title} />,
      }))}
      showSearch={searchByTitle}
      allowClear={!isList}
      placeholder={compared.disabled ? "" : placeholder}
      disabled={compared.disabled}
      value={isList ? readList(compared.value) : compared.value || null}
      tagRender={tagDrawerOf(item)}
      onChange={report}
    />
  );
}
