import { Checkbox, type CheckboxProps } from "antd";
import { kitControl } from "./kit-control";

interface Given extends CheckboxProps {
  text?: string;
}

/** Starts ticked unless the page says otherwise. */
export const AntCheckbox = kitControl(Checkbox, ({ text = "Check", ...rest }: Given) => ({
  defaultChecked: true,
  children: text,
  ...rest,
}));
