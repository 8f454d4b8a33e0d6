import { Radio, type RadioGroupProps } from "antd";
import { kitControl } from "./kit-control";

interface Given extends RadioGroupProps {
  /** Radios as a row of buttons. */
  isButtonStyle?: boolean;
}

const Group = ({ isButtonStyle, ...group }: Given) =>
  isButtonStyle ? (
    <div className="ant-radio-new-btn-type">
      <Radio.Group {...group} />
    </div>
  ) : (
    <Radio.Group {...group} />
  );

export const AntRadioGroup = kitControl(Group);
