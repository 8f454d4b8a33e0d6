import { type ComponentType, type KeyboardEvent, useMemo, useState } from "react";
import { TreeSelect as LibraryTreeSelect, type TreeSelectProps } from "antd";
import { foldedByBack } from "./folded-by-back";
import { searchTree } from "./options";
import { rankedBy } from "./ranking";
import { refuseTyped, useRowKeys } from "./row-keys";

type Nodes = NonNullable<TreeSelectProps["treeData"]>;

const { SHOW_ALL, SHOW_PARENT, SHOW_CHILD } = LibraryTreeSelect;
const FoldedByBack = foldedByBack(LibraryTreeSelect as ComponentType<TreeSelectProps>);

const branchesIn = (nodes: Nodes = []): (string | number)[] =>
  nodes.flatMap(({ value, children }) =>
    children?.length ? [value as string | number, ...branchesIn(children)] : [],
  );

/** The same nodes, one of which has the typed text as its `meant`. */
const withMeant = (nodes: Nodes, typed: string, meant: unknown): Nodes =>
  nodes.map((node) => ({
    ...node,
    meant: node === meant ? typed : "",
    children: node.children && withMeant(node.children, typed, meant),
  }));

/** Enter takes the first node with the typed text in a field: only the best answer has it there. */
function useSearch({ showSearch, treeData = [], onOpenChange, popupRender, ...props }: TreeSelectProps) {
  const [typed, setTyped] = useState("");
  const given = typeof showSearch === "object" ? showSearch : props;
  const { treeNodeFilterProp = searchTree.treeNodeFilterProp, onSearch } = given;
  const [ranking] = useState(() => rankedBy([treeNodeFilterProp], "children"));
  const nodes = useMemo(
    () => (typed ? withMeant(treeData, typed, ranking.meant(treeData, typed)) : treeData),
    [treeData, typed, ranking],
  );
  const refuseOthers = (event: KeyboardEvent) => {
    if (!ranking.meant(treeData, (event.target as HTMLInputElement).value)) refuseTyped(event);
  };
  return {
    ...useRowKeys({ onOpenChange, popupRender, mode: "multiple" }, refuseOthers),
    treeData: nodes,
    showSearch: showSearch && {
      filterTreeNode: ranking.finds,
      ...(typeof showSearch === "object" && showSearch),
      treeNodeFilterProp: "meant",
      onSearch: (text: string) => {
        setTyped(text);
        onSearch?.(text);
      },
    },
  };
}

/** After a search the library would fold all branches but those that it knows by their keys. */
function UnfoldedTreeSelect(props: TreeSelectProps) {
  const { treeData, treeDefaultExpandAll } = props;
  const branches = useMemo(
    () => (treeDefaultExpandAll ? branchesIn(treeData) : []),
    [treeData, treeDefaultExpandAll],
  );
  return (
    <FoldedByBack
      {...(branches.length > 0 && { treeDefaultExpandedKeys: branches })}
      {...props}
      {...useSearch(props)}
    />
  );
}

export const TreeSelect = Object.assign(UnfoldedTreeSelect, {
  SHOW_ALL,
  SHOW_PARENT,
  SHOW_CHILD,
}) as unknown as typeof LibraryTreeSelect;
