import { isPhone } from "@/data/screen";
import { AntTabs } from "@/kit/controls/AntTabs";
import { TwinTabs } from "@/kit/controls/TwinTabs";

export interface ListTabsProps {
  tabs: readonly { value: string; name: string }[];
  value: string;
  onChange(value: string): void;
}

/** Chooses between the lists of a page. A phone gets buttons, which a thumb hits. */
export function ListTabs({ tabs, value, onChange }: ListTabsProps) {
  if (isPhone()) return <TwinTabs tab_array={tabs} value={value} onChange={onChange} />;
  const items = tabs.map((tab) => ({ key: tab.value, label: tab.name }));
  return <AntTabs items={items} activeKey={value} onChange={onChange} />;
}
