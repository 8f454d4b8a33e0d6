import type { Territory } from "../records";

/** An entry of the tree, in the shape that tree controls and tree selects take. */
export interface TerritoryTreeNode {
  key: number;
  value: number;
  title: string;
  /** The entry that it hangs under; 0 for the root. */
  parent_id: number;
  disabled: boolean;
  /** As the platform gave it: its own parent may be one that this user doesn't see. */
  territory: Territory;
  children?: TerritoryTreeNode[];
}

/** Stands for the territories of a client that has none. */
export const fallbackTerritories = (name = ""): Territory[] => [
  { id: 1, name, parent_id: 0, user_ids: [], customer_ids: [], total_customer_count: 0 },
];

export const topNodeIdOf = (territories: readonly Territory[]) =>
  territories.filter(({ parent_id }) => parent_id === 0).at(-1)?.id;

/** Some parents are missing from the list, so the tree is not the real one. */
export function isRearranged(territories: readonly Territory[]): boolean {
  const ids = new Set(territories.map(({ id }) => id));
  return territories.some(({ parent_id }) => parent_id !== 0 && !ids.has(parent_id));
}

/** The root with all below it; nothing for a list without a top. What has no parent in the list hangs under the top. */
export function convertTerritoryDataToTreeData(
  territories: readonly Territory[],
  { isRootDisabled = true } = {},
): TerritoryTreeNode | undefined {
  const topId = topNodeIdOf(territories);
  if (topId === undefined) return undefined;
  const ids = new Set(territories.map(({ id }) => id));
  const nodes = new Map<number, TerritoryTreeNode>();
  for (const territory of territories) {
    const { id, name, parent_id } = territory;
    nodes.set(id, {
      key: id,
      value: id,
      title: name,
      parent_id: parent_id === 0 || ids.has(parent_id) ? parent_id : topId,
      disabled: isRootDisabled && parent_id === 0,
      territory,
    });
  }
  for (const node of nodes.values()) {
    const parent = nodes.get(node.parent_id);
    if (parent) (parent.children ??= []).push(node);
  }
  return nodes.get(topId);
}

/** An entry and all below it, each before its children. */
export const branchOf = (node: TerritoryTreeNode | undefined): TerritoryTreeNode[] =>
  node ? [node, ...(node.children ?? []).flatMap(branchOf)] : [];

export const findTerritory = (root: TerritoryTreeNode | undefined, id: number | undefined) =>
  branchOf(root).find(({ key }) => key === id);

/** The chosen entries that lie below no other chosen one. */
export function topmostOf(node: TerritoryTreeNode | undefined, ids: readonly number[]): TerritoryTreeNode[] {
  if (!node) return [];
  return ids.includes(node.key) ? [node] : (node.children ?? []).flatMap((child) => topmostOf(child, ids));
}

/** The customers of these territories and of all below them. */
export const customersIn = (root: TerritoryTreeNode | undefined, ids: readonly number[]): number[] => [
  ...new Set(
    topmostOf(root, ids)
      .flatMap(branchOf)
      .flatMap(({ territory }) => territory.customer_ids ?? []),
  ),
];
