import type { ReactNode } from "react";
import { isNil } from "es-toolkit";
import { classes } from "@/kit/controls/classes";
import { searchTree } from "@/kit/controls/options";
import { TreeSelect } from "@/kit/controls/TreeSelect";
import { titleOf, TreeChips, type TreeNode } from "@/kit/filters/TreeChips";
import { optimizable } from "./optimizable";

type NodeValue = TreeNode["value"];

export interface TreeFilter {
  tree_data?: TreeNode[];
  tree_value?: NodeValue | NodeValue[];
  tree_checkable?: boolean;
  multiple?: boolean;
  placeholder?: string;
  showSearch?: boolean;
  suffixIcon?: ReactNode;
  className?: string;
  viewClassName?: string;
}

interface Props {
  filterData?: TreeFilter[];
  applyFilter?(
    value: NodeValue | NodeValue[] | undefined,
    labels: ReactNode[],
    /** Which node was pressed or taken away. */
    extra: { triggerValue?: NodeValue | boolean },
    position: number,
  ): void;
}

const listOfValues = (value: TreeFilter["tree_value"]) =>
  Array.isArray(value) ? value : isNil(value) || value === "" ? [] : [value];

const Trees = ({ filterData = [], applyFilter }: Props) => (
  <>
    <div className="section-filter-wrapper">
      {filterData.map((filter, position) => (
        <TreeSelect<NodeValue | NodeValue[]>
          // Filters are told apart by their place alone, as are their values.
          // oxlint-disable-next-line react/no-array-index-key
          key={position}
          className={classes("select-filter", filter.className)}
          classNames={{ popup: { root: "small-font-size" } }}
          aria-label={filter.placeholder}
          treeData={filter.tree_data}
          value={filter.tree_value}
          treeCheckable={filter.tree_checkable}
          multiple={filter.multiple}
          placeholder={filter.placeholder}
          maxTagCount={0}
          maxTagPlaceholder={filter.placeholder}
          showSearch={filter.showSearch && searchTree}
          treeDefaultExpandAll
          popupMatchSelectWidth={240}
          showCheckedStrategy={TreeSelect.SHOW_CHILD}
          allowClear={!filter.multiple}
          suffix={filter.suffixIcon}
          onChange={(value, labels, extra) => applyFilter?.(value, labels, extra, position)}
        />
      ))}
    </div>
    <div className="view-only">
      {filterData.map(({ tree_data, tree_value, tree_checkable, multiple, viewClassName }, position) => (
        <TreeChips
          // oxlint-disable-next-line react/no-array-index-key
          key={position}
          className={classes(`color-${position}`, viewClassName)}
          treeData={tree_data}
          chosen={listOfValues(tree_value)}
          onChange={(rest, removed) =>
            applyFilter?.(
              multiple || tree_checkable ? rest : rest[0],
              rest.map((value) => titleOf(tree_data, value)),
              { triggerValue: removed },
              position,
            )
          }
        />
      ))}
    </div>
  </>
);

/** A row of tree selects, and below them what is chosen in each. */
export const Filter = optimizable(Trees);
