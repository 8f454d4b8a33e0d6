import { Input } from "antd";
import type { SearchProps } from "antd/es/input";
import { classes } from "@/kit/controls/classes";
import { optimizable } from "./optimizable";

export const AntInputSearch = optimizable(({ className, ...rest }: SearchProps) => (
  <Input.Search {...rest} className={classes("custom-search", className)} />
));
