import type { ReactNode } from "react";
import { AntInput as PlainInput, type AntInputProps } from "@/kit/controls/AntInput";
import { classes } from "@/kit/controls/classes";
import { spokenLabel } from "@/kit/controls/spoken-label";
import { LabelledRow } from "./LabelledRow";
import { optimizable } from "./optimizable";
import { type TextBox, TextBoxGroup, type TextBoxGroupProps } from "./TextBoxGroup";
import "./controls.css";

interface Props extends AntInputProps, Pick<TextBoxGroupProps, "text_value" | "onChangeFunction"> {
  /** "custom": the labelled row of text boxes that `textbox_with_label` describes. */
  styleType?: string;
  textbox_with_label?: { label?: ReactNode[]; textboxes?: TextBox[]; show_block?: boolean };
}

function InputOrRow({ styleType, textbox_with_label, text_value, onChangeFunction, ...input }: Props) {
  if (styleType !== "custom") return <PlainInput {...input} />;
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

/** A text field, or a labelled row of them. */
export const AntInput = optimizable(InputOrRow);
