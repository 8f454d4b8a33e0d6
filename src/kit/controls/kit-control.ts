import { type ComponentType, createElement, useMemo, useRef, useState } from "react";
import { kitDefaultProps } from "@/kit/defaults/kit-default-props";
import { checkComponentUpdate } from "./check-component-update";

export interface KitProps {
  /** Skips renders with equal props. Read once, when the control is created. */
  optimizeWithShouldComponentUpdate?: boolean;
}

const stateless = {};

/**
 * A control of the control kit under the application's own name. `translate` turns the names
 * that pages use into those of the control; without it every prop is handed on as it is.
 */
export function kitControl<Props extends object, Given extends object = Props>(
  control: ComponentType<Props>,
  translate?: (given: Given) => Props,
) {
  return function KitControl(all: Given & KitProps) {
    const { optimizeWithShouldComponentUpdate, ...rest } = { ...kitDefaultProps, ...all };
    const given = rest as unknown as Given;
    const [optimized] = useState(optimizeWithShouldComponentUpdate);
    const drawn = useRef(given);
    if (checkComponentUpdate(optimized, drawn.current, stateless, given, stateless)) drawn.current = given;
    const props = drawn.current;
    return useMemo(
      () => createElement(control, translate ? translate(props) : (props as unknown as Props)),
      [props],
    );
  };
}
