import type { ReactNode } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTabs } from "@/kit/controls/AntTabs";
import { QcTag } from "../items/QcTag";
import type { TestType } from "./log";

const tabNames = { manual: "Manual", auto: "Automatic" };

interface TabsProps {
  /** Those that have tests. */
  tabs: TestType[];
  tab: TestType;
  extra?: ReactNode;
  onChange(tab: TestType): void;
}

export const QcTabs = ({ tabs, tab, extra, onChange }: TabsProps) => (
  <div className="qc-tabs">
    <AntTabs
      items={tabs.map((key) => ({ key, label: tabNames[key] }))}
      activeKey={tab}
      onChange={(key) => onChange(key as TestType)}
    />
    {extra}
  </div>
);

/** Stays at the bottom of the drawer: how the test went, and its buttons. */
export const QcFooter = ({ status, children }: { status?: number; children: ReactNode }) => (
  <footer className="qc-footer">
    <output>
      <QcTag status={status} />
    </output>
    {children}
  </footer>
);

interface TurnsProps {
  /** Positions of the modules that they lead to; without one a button is disabled. */
  previous?: number;
  next?: number;
  onShow(position: number): void;
}

export const Turns = ({ previous, next, onShow }: TurnsProps) => (
  <>
    <AntButton disabled={previous === undefined} onClick={() => onShow(previous!)}>
      Previous
    </AntButton>
    <AntButton disabled={next === undefined} onClick={() => onShow(next!)}>
      Next
    </AntButton>
  </>
);
