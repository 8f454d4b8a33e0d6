import { Text, type TextProps } from "@/kit/controls/Text";
import { AntButton, type RingButton } from "./AntButton";
import { AntSelect, type SelectsProps } from "./AntSelect";
import { optimizable } from "./optimizable";

interface Props extends Pick<SelectsProps, "select_value" | "onSelectChange"> {
  generator?: {
    head_text?: TextProps["header_text"];
    select_button?: SelectsProps["select_button"];
    buttons?: RingButton[];
    /** Height of the block, and the largest it may take. */
    height?: number | string;
  };
  onButtonClick?: (value: RingButton["value"]) => void;
}

const Block = ({ generator = {}, select_value, onSelectChange, onButtonClick }: Props) => {
  const { head_text, select_button, buttons, height = "auto" } = generator;
  return (
    <div className="button-generator" style={{ height, maxHeight: height }}>
      {head_text && <Text header_text={head_text} />}
      {select_button && (
        <AntSelect
          type="custom"
          select_button={select_button}
          select_value={select_value}
          onSelectChange={onSelectChange}
        />
      )}
      <AntButton type="custom" buttons={buttons} onButtonClick={onButtonClick} />
    </div>
  );
};

/** Header lines, selects and a row of buttons from one description. */
export const ButtonGenerator = optimizable(Block);
