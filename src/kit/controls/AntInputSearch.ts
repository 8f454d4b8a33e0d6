import { Input } from "antd";
import type { SearchProps } from "antd/es/input";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

export const AntInputSearch = kitControl(Input.Search, ({ className, ...rest }: SearchProps) => ({
  ...rest,
  className: classes("custom-search", className),
}));
