import { Input } from "antd";
import type { SearchProps } from "antd/es/input";
import { classes } from "@/kit/controls/classes";
import { kitControl } from "@/kit/controls/kit-control";

export const AntInputSearch = kitControl(Input.Search, ({ className, ...rest }: SearchProps) => ({
  ...rest,
  className: classes("custom-search", className),
}));
