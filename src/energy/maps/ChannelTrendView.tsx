import { useId, useState } from "react";
import { AntSelect } from "@/kit/controls/AntSelect";
import { panelRanges, TrendPart, type MapPanelProps } from "@/monitoring";
import { channelChartsOf, getChannels, type Channel } from "./channels";
import "./channels.css";

const ranges = panelRanges("7_days", "30_days", "this_month");

export const ChannelTrendView = ({ channel, ...panel }: MapPanelProps & { channel: Channel }) => (
  <TrendPart
    {...panel}
    key={channel.number}
    title="Trend Analytics"
    charts={channelChartsOf(channel)}
    ranges={ranges}
    isAlwaysDaily
    timeTitle="Date"
  />
);

/** Where there is no room for a dialog, the trends have a tab of their own. Out of sight they stay as they were left. */
export function ChannelAnalytics(panel: MapPanelProps) {
  const [number, setNumber] = useState<number>();
  const id = useId();
  const channels = getChannels(panel.thing);
  const channel = channels.find((one) => one.number === number);
  return (
    <div className="channel-analytics" hidden={panel.tab !== "analytics"}>
      <div className="channel-select">
        <label htmlFor={id}>Select a channel</label>
        <AntSelect
          id={id}
          options={channels.map((one) => ({ value: one.number, label: one.name }))}
          value={number}
          onChange={(chosen: number) => setNumber(chosen)}
        />
      </div>
      {channel && <ChannelTrendView {...panel} channel={channel} />}
    </div>
  );
}
