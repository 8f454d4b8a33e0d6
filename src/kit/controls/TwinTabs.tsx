import type { Key } from "react";
import { AntRadioButton } from "./AntRadioButton";
import { AntRadioGroup } from "./AntRadioGroup";
import { classes } from "./classes";
import "./TwinTabs.css";

interface Props<Value extends Key> {
  tab_array?: readonly { value: Value; name: string }[];
  value?: Value;
  onChange?: (value: Value) => void;
  /** The chosen tab is grey instead of the brand's colour. */
  noColor?: boolean;
}

/** Switches between a few views. */
export const TwinTabs = <Value extends Key>({ tab_array = [], value, onChange, noColor }: Props<Value>) => (
  <section className={classes("kelvra-twin-tabs", noColor && "twin-tabs-no-color")}>
    <AntRadioGroup
      value={value}
      buttonStyle="solid"
      size="small"
      onChange={(event) => onChange?.(event.target.value as Value)}
    >
      {tab_array.map((tab) => (
        <AntRadioButton key={tab.value} value={tab.value}>
          {tab.name}
        </AntRadioButton>
      ))}
    </AntRadioGroup>
  </section>
);
