import { type ComponentType, type KeyboardEvent, useMemo, useState } from "react";
import { TreeSelect as LibraryTreeSelect, type TreeSelectProps } from "antd";
import { isPlainObject } from "es-toolkit";
import { foldedByBack } from "./folded-by-back";
import { useListHeight } from "./list-height";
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

/** Where the library would not look for the best answer: below what can't be chosen. */
const looksDisabled = {
  disabled: false,
  disableCheckbox: true,
  className: "ant-select-tree-treenode-disabled",
};

/** The same nodes, one of which has the typed text as its `meant`. */
const withMeant = (nodes: Nodes, typed: string, meant: unknown): Nodes =>
  nodes.map((node) => ({
    ...node,
    ...(node.disabled && looksDisabled),
    meant: node === meant ? typed : "",
    children: node.children && withMeant(node.children, typed, meant),
  }));

const isDisabledIn = (nodes: Nodes = [], value: unknown): boolean =>
  nodes.some((node) => (node.value === value ? node.disabled : isDisabledIn(node.children, value)));

/** Whether the key would take it away. A node is also ticked with all that it holds, or with what holds it. */
function isTicked(
  meant: unknown,
  { treeData = [], value, treeCheckable, treeCheckStrictly }: TreeSelectProps,
) {
  const chosen = Array.isArray(value) ? value : [];
  const isNamed = (id: unknown) =>
    chosen.some((one: unknown) => one === id || (isPlainObject(one) && one["value"] === id));
  const goesTogether = treeCheckable && !treeCheckStrictly;
  const isOn = ({ value: id, children = [] }: Nodes[number]): boolean =>
    isNamed(id) || Boolean(goesTogether && children.length > 0 && children.every(isOn));
  const isOnIn = (nodes: Nodes, above = false): boolean =>
    nodes.some((node) => {
      const isNodeOn = above || isOn(node);
      return node === meant ? isNodeOn : isOnIn(node.children ?? [], Boolean(goesTogether) && isNodeOn);
    });
  return isOnIn(treeData);
}

/** Enter takes the first node with the typed text in a field: only the best answer has it there. */
function useSearch(given: TreeSelectProps) {
  const { showSearch, treeData = [], onChange, onOpenChange, popupRender, multiple, treeCheckable } = given;
  const [typed, setTyped] = useState("");
  const [isOpen, setOpen] = useState(false);
  const listHeight = useListHeight(given.open ?? isOpen, typed, given.listHeight);
  const noteOpen = (isOpening: boolean) => {
    setOpen(isOpening);
    onOpenChange?.(isOpening);
  };
  const { treeNodeFilterProp = searchTree.treeNodeFilterProp, onSearch } =
    typeof showSearch === "object" ? showSearch : given;
  const [ranking] = useState(() => rankedBy([treeNodeFilterProp], "children"));
  const nodes = useMemo(
    () => (typed ? withMeant(treeData, typed, ranking.meant(treeData, typed)) : treeData),
    [treeData, typed, ranking],
  );
  const mode = multiple || treeCheckable ? "multiple" : undefined;
  const refuseOthers = (event: KeyboardEvent) => {
    const meant = ranking.meant(treeData, (event.target as HTMLInputElement).value);
    if (!meant) refuseTyped(event);
    else if (mode && isTicked(meant, given)) refuseTyped(event, "is chosen already");
  };
  const { onKeyDownCapture, ...rowKeys } = useRowKeys(
    { onOpenChange: noteOpen, popupRender, mode },
    refuseOthers,
  );
  return {
    ...rowKeys,
    onKeyDownCapture: (event: KeyboardEvent<HTMLElement>) => {
      onKeyDownCapture(event);
      // The library's tree chooses by Enter alone.
      if (event.key === "Tab") Object.defineProperty(event.nativeEvent, "keyCode", { value: 13 });
    },
    onChange: ((value, ...more) => {
      if (!isDisabledIn(treeData, value)) onChange?.(value, ...more);
    }) satisfies TreeSelectProps["onChange"],
    treeData: nodes,
    listHeight,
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
