import type { CSSProperties, ReactNode } from "react";
import { listOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import "./ParameterWithValue.css";

export interface ParameterValue {
  key?: string | number;
  name?: ReactNode;
  value?: ReactNode;
}

export interface ParameterValueConfig {
  /** "inverted": the caption comes first. */
  position?: string;
  /** "flex": caption and value side by side. */
  display_style?: string;
  text_alignment?: CSSProperties["textAlign"];
  /** Style of the captions. */
  parameter_config?: CSSProperties;
  /** Style of the values. */
  value_config?: CSSProperties;
  className?: string;
}

export interface ParameterValueData {
  parameterData?: ParameterValue[];
  config?: ParameterValueConfig;
}

export interface ParameterWithValueProps {
  paramWithValue?: ParameterValueData;
  headText?: ReactNode;
  headTextStyle?: CSSProperties;
}

const bold = { fontWeight: "bold" };

const shown = (text: ReactNode) => (typeof text === "string" ? <FormattedText text={text} /> : text);

/** Values with their captions. */
export function ParameterWithValue({
  paramWithValue,
  headText,
  headTextStyle = bold,
}: ParameterWithValueProps) {
  const { parameterData, config = {} } = paramWithValue ?? {};
  const { position, display_style, text_alignment, parameter_config, value_config, className } = config;
  return (
    <div className={classes("view-with-data", className)}>
      {headText && (
        <div className="head-text" style={headTextStyle}>
          {headText}
        </div>
      )}
      {listOf(parameterData).map(({ key, name, value }, index) => {
        const caption = (
          <div key="caption" className="caption-class" style={parameter_config}>
            {shown(name)}
          </div>
        );
        const figure = (
          <div key="value" className="value-class" style={value_config}>
            {shown(value)}
          </div>
        );
        return (
          <div
            key={key ?? index}
            className={classes("total-value-caption", display_style === "flex" && "flex-display")}
            style={{ textAlign: text_alignment }}
          >
            {position === "inverted" ? [caption, figure] : [figure, caption]}
          </div>
        );
      })}
    </div>
  );
}
