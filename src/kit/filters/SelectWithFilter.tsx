import { Component, createRef } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import type { RefSelectProps } from "antd";
import { cloneDeep, isEmptyObject, last } from "es-toolkit";
import { classes } from "@/kit/controls/classes";
import { Select } from "@/kit/controls/Select";
import { asOption, searchByLabel } from "../controls/options";
import { Chip } from "./Chip";
import {
  ALL,
  type FilterTag,
  labelsOf,
  type TagConfig,
  type TagSelection,
  tagsOf,
  withoutTag,
  withValues,
} from "./tag-filter";
import "./SelectWithFilter.css";

interface Props {
  config?: TagConfig;
  defaultValue?: TagSelection;
  /** Picking a category filters by it at once. */
  majorFilter?: boolean;
  onFilterChange?: (selection: TagSelection) => void;
}

interface State {
  selection: TagSelection;
  /** Label of the selected category. */
  category?: string;
  isOpen: boolean;
  typed: string;
}

/** A two-step filter: first a category, then its values; every choice shows as a tag. */
export class SelectWithFilter extends Component<Props, State> {
  private readonly values = createRef<RefSelectProps>();
  override state: State = { selection: cloneDeep(this.props.defaultValue ?? {}), isOpen: false, typed: "" };

  private get config() {
    return this.props.config ?? {};
  }

  private select(selection: TagSelection) {
    this.setState({ selection });
    this.props.onFilterChange?.(selection);
  }

  private readonly onCategory = (category: string | undefined) => {
    this.setState({ category, isOpen: Boolean(category) }, () => category && this.values.current?.focus());
    const type = category && this.config[category]?.type;
    if (type && this.props.majorFilter) this.select(withValues(this.state.selection, type, []));
  };

  private readonly onValues = (values: (string | number)[]) => {
    const type = this.config[this.state.category ?? this.firstCategory() ?? ""]?.type;
    this.setState({ isOpen: false, typed: "" });
    if (type) this.select(withValues(this.state.selection, type, values));
  };

  private readonly onClose = (tag: FilterTag) => {
    const selection = withoutTag(this.state.selection, tag);
    const category = last(labelsOf(this.config, Object.keys(selection)[0]));
    this.setState({ category, isOpen: Boolean(category) }, () => category && this.values.current?.focus());
    this.select(selection);
  };

  private readonly onLeave = () =>
    this.setState(({ selection }) => ({
      isOpen: false,
      typed: "",
      category: last(labelsOf(this.config, last(Object.keys(selection)))),
    }));

  /** A filter that began with a choice shows its first category while none is selected. */
  private firstCategory(): string | undefined {
    if (!this.props.defaultValue) return undefined;
    return Object.keys(this.config).find((label) => this.state.selection[this.config[label]!.type]);
  }

  private drawValues(category: string | undefined) {
    const { type = "", select_arr = [] } = this.config[category ?? ""] ?? {};
    const options = select_arr.map(asOption);
    return (
      <Select<(string | number)[]>
        ref={this.values}
        className="value-select"
        aria-label={category ? `Values of ${category}` : "Values"}
        mode="multiple"
        // What is chosen stands behind the bar, as tags.
        maxTagCount={0}
        maxTagPlaceholder={this.state.typed ? null : "Search here..."}
        placeholder="Search here..."
        variant="borderless"
        suffix={<SearchOutlined />}
        showSearch={{
          ...searchByLabel,
          searchValue: this.state.typed,
          onSearch: (typed) => this.setState({ typed }),
        }}
        options={options.length > 1 ? [{ value: ALL, label: "All" }, ...options] : options}
        value={this.state.selection[type] ?? []}
        open={this.state.isOpen}
        onOpenChange={(isOpen) => this.setState({ isOpen })}
        onBlur={this.onLeave}
        onChange={this.onValues}
      />
    );
  }

  override render() {
    const { selection, category = this.firstCategory() } = this.state;
    return (
      <div className="filter-tag-container">
        <div className={classes("select-filter-container", !isEmptyObject(selection) && "selected")}>
          <Select
            className="filter-select"
            aria-label="Filter"
            placeholder="Filter"
            variant="borderless"
            prefix={<FilterOutlined className="filter-icon" />}
            allowClear
            options={Object.keys(this.config).map((label) => ({ value: label, label }))}
            value={category ?? null}
            onChange={(label: string | null | undefined) => this.onCategory(label ?? undefined)}
          />
          {this.drawValues(category)}
        </div>
        {tagsOf(this.config, selection, this.props.majorFilter).map((tag) => (
          <Chip
            key={`${tag.type} ${tag.id ?? ""} ${tag.text}`}
            text={tag.text}
            colour={tag.colour}
            onClose={() => this.onClose(tag)}
          />
        ))}
      </div>
    );
  }
}
