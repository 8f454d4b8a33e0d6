import { type ComponentType, createElement, useMemo, useRef, useState } from "react";
import { checkComponentUpdate } from "./check-component-update";
import { kitDefaultProps } from "./kit-default-props";

export interface KitProps {
  /** Skips renders with equal props. Read once, when the piece is created. */
  optimizeWithShouldComponentUpdate?: boolean;
}

const stateless = {};

/** Published pieces can be told to skip renders. No page does, so only here they know how. */
export function optimizable<Props extends object>(piece: ComponentType<Props>) {
  return function Optimizable(given: Props & KitProps) {
    const { optimizeWithShouldComponentUpdate, ...props } = { ...kitDefaultProps, ...given };
    const [optimized] = useState(optimizeWithShouldComponentUpdate);
    const last = useRef(props);
    if (checkComponentUpdate(optimized, last.current, stateless, props, stateless)) last.current = props;
    const drawn = last.current;
    return useMemo(() => createElement(piece, drawn as unknown as Props), [drawn]);
  };
}
