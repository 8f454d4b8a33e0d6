import { Tree } from "antd";

export const AntTree = Tree;
