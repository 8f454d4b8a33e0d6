import type { ReactNode } from "react";
import { isWiderThanPhone } from "@/data/screen";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTabs } from "@/kit/controls/AntTabs";
import { searchByLabel } from "@/kit/controls/options";
import { isTouchScreen } from "@/kit/controls/touch";

interface Props {
  labels: string[];
  /** The place of the open tab. */
  open: number;
  onChange(place: number): void;
  /** Among more, the open one is chosen from a list. */
  most?: number;
  /** Of the open tab. */
  children: ReactNode;
}

/** More would run out of a small desk's window, and nobody looks for them there. */
const MOST_TABS = 8;

/** So few are found without typing: on a phone the keyboard would stay over the report. */
const FEW = 30;

export function ReportTabs({ labels, open, onChange, most = MOST_TABS, children }: Props) {
  const body = <div className="report-body">{children}</div>;
  if (isWiderThanPhone() && labels.length <= most) {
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
        showSearch={labels.length > (isTouchScreen ? FEW : most) && searchByLabel}
        options={labels.map((label, value) => ({ value, label }))}
        value={open}
        onChange={(place: number) => onChange(place)}
      />
      {body}
    </>
  );
}
