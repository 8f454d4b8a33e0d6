import type { TreeProps } from "antd";
import { AntTree as PlainTree } from "@/kit/controls/AntTree";
import { optimizable } from "./optimizable";

interface Props extends TreeProps {
  /** Only the tree, without the frame around it. */
  with_child?: boolean;
}

export const AntTree = optimizable(({ with_child, ...tree }: Props) =>
  with_child ? (
    <PlainTree {...tree} />
  ) : (
    <div className="tree-wrapper">
      <PlainTree {...tree} />
    </div>
  ),
);
