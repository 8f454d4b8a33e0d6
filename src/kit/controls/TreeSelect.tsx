import { type ComponentType, useMemo } from "react";
import { TreeSelect as LibraryTreeSelect, type TreeSelectProps } from "antd";
import { foldedByBack } from "./folded-by-back";

type Nodes = TreeSelectProps["treeData"];

const { SHOW_ALL, SHOW_PARENT, SHOW_CHILD } = LibraryTreeSelect;
const FoldedByBack = foldedByBack(LibraryTreeSelect as ComponentType<TreeSelectProps>);

const branchesIn = (nodes: Nodes = []): (string | number)[] =>
  nodes.flatMap(({ value, children }) =>
    children?.length ? [value as string | number, ...branchesIn(children)] : [],
  );

/** After a search the library would fold all branches but those that it knows by their keys. */
function UnfoldedTreeSelect(props: TreeSelectProps) {
  const { treeData, treeDefaultExpandAll } = props;
  const branches = useMemo(
    () => (treeDefaultExpandAll ? branchesIn(treeData) : []),
    [treeData, treeDefaultExpandAll],
  );
  return <FoldedByBack {...(branches.length > 0 && { treeDefaultExpandedKeys: branches })} {...props} />;
}

export const TreeSelect = Object.assign(UnfoldedTreeSelect, {
  SHOW_ALL,
  SHOW_PARENT,
  SHOW_CHILD,
}) as unknown as typeof LibraryTreeSelect;
