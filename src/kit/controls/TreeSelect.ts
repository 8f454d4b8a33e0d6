import { TreeSelect as LibraryTreeSelect } from "antd";
import { foldedByBack } from "./folded-by-back";

const { SHOW_ALL, SHOW_PARENT, SHOW_CHILD } = LibraryTreeSelect;

export const TreeSelect = Object.assign(foldedByBack(LibraryTreeSelect), {
  SHOW_ALL,
  SHOW_PARENT,
  SHOW_CHILD,
}) as unknown as typeof LibraryTreeSelect;
