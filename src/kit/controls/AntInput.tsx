import type { ReactNode, Ref } from "react";
import { Input, type InputProps, type InputRef } from "antd";
import { classes } from "./classes";
import { kitControl } from "./kit-control";
import { LabelledRow } from "./LabelledRow";
import { spokenLabel } from "./spoken-label";
import { type TextBox, TextBoxGroup, type TextBoxGroupProps } from "./TextBoxGroup";

export interface AntInputProps
  extends InputProps, Pick<TextBoxGroupProps, "text_value" | "onChangeFunction"> {
  ref?: Ref<InputRef>;
  /** "custom": the labelled row of text boxes that `textbox_with_label` describes. */
  styleType?: string;
  textbox_with_label?: { label?: ReactNode[]; textboxes?: TextBox[]; show_block?: boolean };
}

function InputOrRow({
  styleType,
  textbox_with_label,
  text_value,
  onChangeFunction,
  ...input
}: AntInputProps) {
  if (styleType !== "custom")
    return <Input {...input} className={classes("custom-input", input.className)} />;
  const { label, textboxes, show_block } = textbox_with_label ?? {};
  return (
    <LabelledRow
      className={classes("label-textbox", input.className)}
      labelClass="head-text"
      contentClass="textbox-component"
      label={label}
      above={show_block}
      align="middle"
    >
      <TextBoxGroup
        text_array={textboxes}
        text_value={text_value}
        label={spokenLabel(...(label ?? []))}
        onChangeFunction={onChangeFunction}
      />
    </LabelledRow>
  );
}

export const AntInput = kitControl(InputOrRow);
