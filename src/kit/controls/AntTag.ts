import { Tag, type TagProps } from "antd";
import { kitControl } from "./kit-control";

interface Given extends TagProps {
  /** "rounded". */
  styleType?: string;
}

export const AntTag = kitControl(Tag, ({ styleType, ...rest }: Given) => ({
  className: styleType === "rounded" ? "rounded" : "",
  ...rest,
}));
