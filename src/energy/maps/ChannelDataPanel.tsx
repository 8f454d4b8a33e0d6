import { useState } from "react";
import { AntModal } from "@/kit/controls/AntModal";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { MeterCounter, PanelFigures, type MapPanelProps } from "@/monitoring";
import { channelFiguresOf, getChannels, type Channel } from "./channels";
import { ChannelAnalytics, ChannelTrendView } from "./ChannelTrendView";
import "./channels.css";

/** The newest values of each channel of a meter. */
export function ChannelDataPanel(panel: MapPanelProps) {
  const { thing, row, isNarrow } = panel;
  const [opened, setOpened] = useState<Channel>();
  const channels = getChannels(thing);
  if (channels.length === 0) return <NoDataComponent text="This meter has no channels." />;
  return (
    <>
      {isNarrow && <ChannelAnalytics {...panel} />}
      {channels.map((channel) => (
        <section
          key={channel.number}
          className="meter-channel"
          aria-label={channel.name}
          hidden={panel.tab === "analytics"}
        >
          <header>
            <h3>{channel.name}</h3>
            {!isNarrow && (
              <button type="button" className="klvr-button-link" onClick={() => setOpened(channel)}>
                View Trends
              </button>
            )}
          </header>
          <MeterCounter thing={thing} row={row} name="Energy Meter" parameter_key={`enrg${channel.number}`} />
          <PanelFigures figures={channelFiguresOf(thing, row, channel)} />
        </section>
      ))}
      {opened && (
        <AntModal
          visible
          className="trend-dialog"
          title={opened.name}
          width="max(50%, 720px)"
          centered
          footer={null}
          maskClosable={false}
          onCancel={() => setOpened(undefined)}
        >
          <ChannelTrendView {...panel} channel={opened} />
        </AntModal>
      )}
    </>
  );
}
