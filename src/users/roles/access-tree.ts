import type { AccessKey } from "@/data/access";
import type { AccessCatalogue, Role } from "@/data/records";

export interface AccessTreeNode {
  /** An access key, or the place of a group that has several. */
  key: string;
  title: string;
  children?: AccessTreeNode[];
}

type Groups = AccessCatalogue["access_groups"];

/** A group of one right is that right, under the group's name. */
export const generateTreeNodes = (groups: Groups): AccessTreeNode[] =>
  groups.flatMap(({ group_name: title, access_list }, place): AccessTreeNode[] => {
    const children = access_list.map(({ key, name }) => ({ key, title: name }));
    const [first, ...others] = children;
    if (!first) return [];
    return [others.length === 0 ? { key: first.key, title } : { key: String(place), title, children }];
  });

export const keysOf = (groups: Groups) =>
  groups.flatMap(({ access_list }) => access_list.map(({ key }) => key));

export const isMaster = (access: Role["access"]) => [access].flat().includes("*");

export const listedKeys = (access: Role["access"]) => (Array.isArray(access) ? access : []);

/** The rights after a tick. Those that the catalogue lacks have no box, and stay. */
export function accessAfter(
  before: readonly AccessKey[],
  ticked: readonly unknown[],
  groups: Groups,
): AccessKey[] {
  const offered = keysOf(groups);
  const kept = before.filter((key) => ticked.includes(key) || !offered.includes(key));
  return [...new Set([...kept, ...offered.filter((key) => ticked.includes(key))])];
}

/** The names of a role's rights, group by group. */
export function accessSummary(access: Role["access"], groups: Groups): string[][] {
  if (isMaster(access)) return [["Master Access"]];
  const summary = groups
    .map(({ access_list }) =>
      listedKeys(access).flatMap((key) => access_list.find((item) => item.key === key)?.name ?? []),
    )
    .filter((names) => names.length > 0);
  return summary.length > 0 ? summary : [["No Access"]];
}
