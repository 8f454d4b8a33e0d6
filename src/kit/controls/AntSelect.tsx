import type { ReactNode, Ref } from "react";
import type { RefSelectProps, SelectProps } from "antd";
import type { DefaultOptionType } from "antd/es/select";
import type { AntOptionProps } from "./AntOption";
import { classes } from "./classes";
import { elementsOf } from "./elements";
import { Select } from "./Select";
import { spokenLabel } from "./spoken-label";

export interface AntSelectProps extends Omit<SelectProps, "mode"> {
  ref?: Ref<RefSelectProps>;
  mode?: "multiple" | "tags" | "single";
}

const loadingOptions = [{ value: "loading", label: "Loading...", disabled: true }];

const optionsOf = (children: ReactNode) =>
  elementsOf<AntOptionProps>(children).map(
    ({ props }) => ({ ...props, label: props.children }) as DefaultOptionType,
  );

/** Takes its choices as `AntOption` children or as `options`. */
export function AntSelect(props: AntSelectProps) {
  const { className, dropdownClassName, dropdownStyle, ...given } = props;
  const { loading, children, options, mode, ...select } = given;
  return (
    <Select
      // A control with an id has a label of its own.
      aria-label={select.id ? undefined : spokenLabel(select.placeholder)}
      classNames={{ popup: { root: dropdownClassName } }}
      styles={{ popup: { root: dropdownStyle } }}
      {...select}
      className={classes("select-button", className)}
      mode={mode === "single" ? undefined : mode}
      options={loading ? loadingOptions : children ? optionsOf(children) : options}
    />
  );
}
