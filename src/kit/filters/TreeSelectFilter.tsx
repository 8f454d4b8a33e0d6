import { memo, type ReactNode } from "react";
import { TreeSelect } from "@/kit/controls/TreeSelect";
import type { TreeNode } from "./TreeChips";
import "./trees.css";

export interface TreeSelectFilterProps {
  treeData?: TreeNode[];
  /** Values of the chosen nodes. */
  value?: TreeNode["value"][];
  showSearch?: boolean;
  disabled?: boolean;
  treeCheckable?: boolean;
  /** A text or an icon. */
  placeholder?: ReactNode;
  maxTagCount?: number;
  maxTagPlaceholder?: ReactNode;
  dropdownClassName?: string;
  /** A node stands for all of its children when they are all chosen. */
  onFilterChange?: (values: TreeNode["value"][]) => void;
}

/** Chooses nodes of an opened tree. */
export const TreeSelectFilter = memo(function TreeSelectFilter({
  dropdownClassName,
  onFilterChange,
  showSearch = false,
  ...tree
}: TreeSelectFilterProps) {
  return (
    <TreeSelect
      {...tree}
      multiple
      className="tree-select-div"
      classNames={{ popup: { root: dropdownClassName } }}
      aria-label={typeof tree.placeholder === "string" ? tree.placeholder : "Filter"}
      showSearch={showSearch}
      treeDefaultExpandAll
      popupMatchSelectWidth={240}
      showCheckedStrategy={TreeSelect.SHOW_PARENT}
      onChange={onFilterChange}
    />
  );
});
