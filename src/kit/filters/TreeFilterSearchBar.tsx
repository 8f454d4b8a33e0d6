import { memo } from "react";
import { SearchInput, type SearchInputProps } from "@/kit/controls/SearchInput";
import { TreeChips } from "./TreeChips";
import { TreeSelectFilter, type TreeSelectFilterProps } from "./TreeSelectFilter";

export interface TreeFilterSearchBarProps {
  SearchObjectData?: Omit<SearchInputProps, "onSearch"> & { enterButton?: boolean };
  onSearch?: (text: string) => void;
  onFilterChange?: TreeSelectFilterProps["onFilterChange"];
  data?: {
    treeData?: TreeSelectFilterProps["treeData"];
    selectedOption?: TreeSelectFilterProps["value"];
    filterProperty?: Pick<TreeSelectFilterProps, "treeCheckable" | "placeholder">;
  };
}

/** A search box beside a tree of filters, and below them the chosen ones. */
export const TreeFilterSearchBar = memo(function TreeFilterSearchBar(props: TreeFilterSearchBarProps) {
  const { SearchObjectData, onSearch, onFilterChange, data = {} } = props;
  const { treeData, selectedOption = [], filterProperty } = data;
  return (
    <div className="filter-div-container">
      <div className="search-filter">
        <SearchInput {...SearchObjectData} onSearch={onSearch} />
        <TreeSelectFilter
          treeData={treeData}
          value={selectedOption}
          treeCheckable={filterProperty?.treeCheckable}
          placeholder={filterProperty?.placeholder}
          maxTagCount={0}
          maxTagPlaceholder={filterProperty?.placeholder}
          dropdownClassName="thing-dropdown-tree"
          onFilterChange={onFilterChange}
        />
      </div>
      <TreeChips
        className="tree-selected-values"
        treeData={treeData}
        chosen={selectedOption}
        onChange={(rest) => onFilterChange?.(rest)}
      />
    </div>
  );
});
