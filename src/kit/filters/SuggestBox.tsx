import type { ReactNode } from "react";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { uniq } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { matches } from "@/data/searching";
import { classes } from "@/kit/controls/classes";
import { AutoComplete } from "@/kit/controls/Select";

export interface SuggestBoxProps {
  value?: string;
  /** Texts to offer: those that contain what was typed. */
  dropdownList?: string[];
  placeholder?: string;
  prefixIcon?: ReactNode;
  className?: string;
  disabled?: boolean;
  onChange: (text: string) => void;
}

export const suggestionsOf = (dropdownList: string[] | undefined, typed: string): string[] =>
  typed.trim() ? uniq(listOf(dropdownList)).filter((text) => matches(text, typed)) : [];

/** A text box that offers what contains its text. */
export const SuggestBox = ({
  value = "",
  dropdownList,
  placeholder = "Search Here",
  prefixIcon = <SearchOutlined />,
  className,
  disabled,
  onChange,
}: SuggestBoxProps) => (
  <div className={classes("search-dropdown-container", className)}>
    <AutoComplete
      aria-label={placeholder}
      prefix={<span className="prefix-icon">{prefixIcon}</span>}
      placeholder={placeholder}
      options={suggestionsOf(dropdownList, value).map((text) => ({ value: text }))}
      value={value}
      allowClear
      disabled={disabled}
      onChange={(text: string | undefined) => onChange(text ?? "")}
    />
  </div>
);
