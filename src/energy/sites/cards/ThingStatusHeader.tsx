import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import type { LatestRow } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import { minuteText } from "@/data/time";
import { ExpandButton } from "@/kit/actions/ExpandButton";
import { StatusDot } from "@/monitoring";

/** What every card of a site is told about its thing. */
export interface SiteCardProps {
  status: string;
  /** Of the newest values; 0 when there never were any. */
  time: number;
  values: LatestRow["data"];
  panelOnClick(thing_id: number): void;
  onRetry(): void;
}

export const ThingStatusHeader = ({
  thing,
  status,
  time,
  panelOnClick,
}: SiteCardProps & { thing: Thing }) => (
  <header className="site-card-header">
    <div>
      <h3>
        <StatusDot status={status} runningName="Connected" />
        {thing.name || "-"}
      </h3>
      <p>
        <ClockCircleOutlined aria-hidden /> {minuteText(time)}
        {/* What the card shows is of that time, and not of now. */}
        {status === RunStatus.notConnected && <strong> Not Connected</strong>}
      </p>
    </div>
    <ExpandButton name={thing.name} onClick={() => panelOnClick(thing.id)} />
  </header>
);
