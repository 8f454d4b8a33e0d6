import type { RadioGroupProps } from "antd";
import { AntRadioGroup as PlainGroup } from "@/kit/controls/AntRadioGroup";
import { optimizable } from "./optimizable";
import "./controls.css";

interface Props extends RadioGroupProps {
  /** Radios as a row of buttons. */
  isButtonStyle?: boolean;
}

export const AntRadioGroup = optimizable(({ isButtonStyle, ...group }: Props) =>
  isButtonStyle ? (
    <div className="ant-radio-new-btn-type">
      <PlainGroup {...group} />
    </div>
  ) : (
    <PlainGroup {...group} />
  ),
);
