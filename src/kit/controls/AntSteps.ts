import type { ReactNode } from "react";
import { Steps, type StepsProps } from "antd";
import type { AntStepsItemProps } from "./AntStepsItem";
import { elementsOf } from "./elements";
import { kitControl } from "./kit-control";

interface Given extends StepsProps {
  children?: ReactNode;
}

/** Takes its steps as `AntStepsItem` children or as `items`. */
export const AntSteps = kitControl(Steps, ({ children, direction, ...rest }: Given) => ({
  orientation: direction,
  items: elementsOf<AntStepsItemProps>(children).map(({ key, props: { description, ...step } }) => ({
    content: description,
    ...step,
    key,
  })),
  ...rest,
}));
