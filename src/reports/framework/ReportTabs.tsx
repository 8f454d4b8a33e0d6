import type { ReactNode } from "react";
import { isWiderThanPhone } from "@/data/screen";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTabs } from "@/kit/controls/AntTabs";
import { searchByLabel } from "@/kit/controls/options";

interface Props {
  labels: string[];
  /** The place of the open tab. */
  open: number;
  onChange(place: number): void;
  /** Of the open tab. */
  children: ReactNode;
}

/** Among more than these, a name is found sooner by typing it. */
const MOST_TABS = 30;

export function ReportTabs({ labels, open, onChange, children }: Props) {
  const body = <div className="report-body">{children}</div>;
  if (isWiderThanPhone() && labels.length <= MOST_TABS) {
    const items = labels.map((label, place) => ({
      key: String(place),
      label,
      children: place === open && body,
    }));
    return (
      <AntTabs
        type="card"
        className="template-report-tab"
        activeKey={String(open)}
        items={items}
        onChange={(key) => onChange(Number(key))}
      />
    );
  }
  return (
    <>
      <AntSelect
        className="template-report-tab"
        aria-label="Thing"
        showSearch={labels.length > MOST_TABS && searchByLabel}
        options={labels.map((label, value) => ({ value, label }))}
        value={open}
        onChange={(place: number) => onChange(place)}
      />
      {body}
    </>
  );
}
