import { useState, type MouseEvent, type ReactNode } from "react";
import { isTabletOrDesk } from "@/data/screen";
import { AntSegmented } from "@/kit/controls/AntSegmented";

/** The parts of a dashboard. */
export interface DashboardParts {
  tiles: ReactNode;
  map: ReactNode;
  /** The list of machines, or the card of the open one. */
  list: ReactNode;
  trends: ReactNode;
  events: ReactNode;
  /** Chooses the days of trends and events. */
  range: ReactNode;
  /** Whose trends they are. */
  headline: string;
  /** Chooses a machine, on phones. */
  chooser: ReactNode;
}

type Area = "trend" | "notifications";

/** On a desk trends and events stand side by side; on smaller tablets they take turns. */
export function WideDashboard({ parts, width }: { parts: DashboardParts; width: number }) {
  const [area, setArea] = useState<Area>("trend");
  const isNarrow = !isTabletOrDesk(width);
  return (
    <>
      {parts.tiles}
      <div className="machines-things">
        <div className="klvr-card machines-map">{parts.map}</div>
        <div className="machines-list">{parts.list}</div>
      </div>
      <div className="machines-trends-head">
        <h2>{parts.headline}</h2>
        {isNarrow && (
          <AntSegmented
            value={area}
            onChange={setArea}
            options={[
              { value: "trend", label: "Trends" },
              { value: "notifications", label: "Notifications" },
            ]}
          />
        )}
        {parts.range}
      </div>
      <div className="machines-trends">
        {(!isNarrow || area === "trend") && <div className="machines-trends-main">{parts.trends}</div>}
        {(!isNarrow || area === "notifications") && <div className="machines-events">{parts.events}</div>}
      </div>
    </>
  );
}

export type Tab = "kpi" | "list" | "map" | "notification";

const tabs: { value: Tab; label: string }[] = [
  { value: "kpi", label: "KPI" },
  { value: "list", label: "List View" },
  { value: "map", label: "Map View" },
  { value: "notification", label: "Notification" },
];

interface PhoneProps {
  parts: DashboardParts;
  isCardOpen: boolean;
  /** Going to the list or the map closes an open card. */
  onCloseCard(): void;
  /** Only going to the map does: the list has the card as it was left. */
  keepsCard?: boolean;
  tab: Tab;
  onTab(tab: Tab): void;
}

export function PhoneDashboard({ parts, isCardOpen, onCloseCard, keepsCard, tab, onTab }: PhoneProps) {
  const choose = (next: Tab) => {
    onTab(next);
    if (isCardOpen && (next === "map" || (next === "list" && !keepsCard))) onCloseCard();
  };
  /** The control itself tells only of another choice. */
  const chooseAgain = ({ target }: MouseEvent) => {
    if (target instanceof HTMLInputElement && target.closest(".ant-segmented-item-selected")) choose(tab);
  };
  return (
    <>
      {parts.tiles}
      <AntSegmented
        className="machines-tabs"
        block
        value={tab}
        onChange={choose}
        onClick={chooseAgain}
        options={tabs}
      />
      {isCardOpen && (tab === "kpi" || tab === "notification") && <h2>{parts.headline}</h2>}
      {tab === "kpi" && (
        <>
          {parts.range}
          {parts.trends}
        </>
      )}
      {(tab === "list" || (tab === "map" && isCardOpen)) && (
        <>
          {parts.chooser}
          <div className="machines-list">{parts.list}</div>
        </>
      )}
      {tab === "map" && !isCardOpen && <div className="klvr-card machines-map">{parts.map}</div>}
      {tab === "notification" && (
        <>
          {parts.range}
          {parts.events}
        </>
      )}
    </>
  );
}
