import { createElement } from "react";
import { Spin, type SpinProps } from "antd";
import { SlowNotice } from "../feedback/SlowNotice";
import { kitControl } from "./kit-control";

export const AntSpin = kitControl(Spin, ({ tip, ...rest }: SpinProps) => ({
  // A small one stands in place of a single value, where there is no room for words.
  description: tip ?? (rest.size === "small" ? undefined : createElement(SlowNotice)),
  // Around a list it would have all figures read out whenever one changes.
  ...(rest.children !== undefined && { "aria-live": "off" }),
  ...rest,
}));
