import { type ComponentType, createElement } from "react";

/** A control of the control kit that takes its props under the names that pages use for them. */
export const kitControl =
  <Props extends object, Given extends object>(
    control: ComponentType<Props>,
    translate: (given: Given) => Props,
  ) =>
  (given: Given) =>
    createElement(control, translate(given));
