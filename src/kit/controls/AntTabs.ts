import { Tabs, type TabsProps } from "antd";
import type { AntTabPaneProps } from "./AntTabPane";
import { elementsOf } from "./elements";
import { kitControl } from "./kit-control";

interface Given extends TabsProps {
  /** "tab-auto": tabs as wide as their texts. */
  styleType?: string;
}

/** Takes its tabs as `AntTabPane` children or as `items`. */
export const AntTabs = kitControl(Tabs, ({ styleType, children, ...rest }: Given) => ({
  className: styleType === "tab-auto" ? "auto-width" : "",
  items: elementsOf<AntTabPaneProps>(children).map(({ key, props: { tab, ...pane } }) => ({
    ...pane,
    key: String(key),
    label: tab,
  })),
  ...rest,
}));
