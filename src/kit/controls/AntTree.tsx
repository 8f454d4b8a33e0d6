import { Tree, type TreeProps } from "antd";
import { kitControl } from "./kit-control";

interface Given extends TreeProps {
  /** Only the tree, without the frame around it. */
  with_child?: boolean;
}

const FramedTree = ({ with_child, ...tree }: Given) =>
  with_child ? (
    <Tree {...tree} />
  ) : (
    <div className="tree-wrapper">
      <Tree {...tree} />
    </div>
  );

export const AntTree = kitControl(FramedTree);
