import { Collapse, type CollapseProps } from "antd";
import type { AntPanelProps } from "./AntPanel";
import { elementsOf } from "./elements";
import { kitControl } from "./kit-control";

/** Takes its panels as `AntPanel` children or as `items`. */
export const AntCollapse = kitControl(
  Collapse,
  ({ children, expandIconPosition, ...rest }: CollapseProps) => ({
    expandIconPlacement: expandIconPosition,
    items: elementsOf<AntPanelProps>(children).map(({ key, props: { header, ...panel } }) => ({
      ...panel,
      key,
      label: header,
    })),
    ...rest,
  }),
);
