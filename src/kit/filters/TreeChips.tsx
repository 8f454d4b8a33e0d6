import { classes } from "@/kit/controls/classes";
import { Chip } from "./Chip";
import "./trees.css";

export interface TreeNode {
  value: string | number;
  title?: string;
  key?: string | number;
  children?: TreeNode[];
}

type NodeValue = TreeNode["value"];

export function titleOf(nodes: TreeNode[] | undefined, value: NodeValue): string | undefined {
  for (const node of nodes ?? []) {
    const title = node.value === value ? (node.title ?? String(value)) : titleOf(node.children, value);
    if (title !== undefined) return title;
  }
  return undefined;
}

interface Props {
  treeData?: TreeNode[];
  chosen: NodeValue[];
  className?: string;
  onChange: (rest: NodeValue[], removed: NodeValue) => void;
}

/** The chosen nodes of a tree select, each to be taken away. */
export const TreeChips = ({ treeData, chosen, className, onChange }: Props) =>
  chosen.length > 0 && (
    <div className={classes("klvr-tree-chips", className)}>
      {chosen.map((value) => (
        <Chip
          key={value}
          text={titleOf(treeData, value) ?? String(value)}
          onClose={() =>
            onChange(
              chosen.filter((other) => other !== value),
              value,
            )
          }
        />
      ))}
    </div>
  );
