import { Component } from "react";
import ArrowUpOutlined from "@ant-design/icons/ArrowUpOutlined";
import type { PlatformDashboardData } from "@/data/records";
import { remember } from "@/data/remember";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { positionOf } from "@/kit/maps/geometry";
import { MapLegend } from "@/kit/maps/MapLegend";
import { MapView } from "@/kit/maps/MapView";
import { legendEntry } from "@/kit/maps/pictures";
import type { MapPin } from "@/kit/maps/PinGroups";
import { customerNameOf, getDashBoardURL, getMapData, type ThingPointer } from "./pointers";

interface Props {
  data: Partial<PlatformDashboardData>;
}

interface State {
  hovered?: ThingPointer;
}

const legends = [legendEntry("Online", "running"), legendEntry("Offline", "notConnected")];

/** It is fitted to its things when it is mounted. A card stays open until the pointer has been on it. */
export class PlatformThingsMap extends Component<Props, State> {
  override state: State = {};
  private readonly pointers = remember(getMapData);

  private readonly open = (pin: MapPin) => this.setState({ hovered: pin as ThingPointer });
  private readonly close = () => this.setState({ hovered: undefined });

  private card() {
    const { data } = this.props;
    const { hovered } = this.state;
    const at = hovered && positionOf(hovered);
    if (!at) return undefined;
    const url = getDashBoardURL(hovered.thing, data);
    const content = (
      <div
        className="platform-map-card"
        onPointerLeave={({ pointerType }) => pointerType === "mouse" && this.close()}
      >
        <strong>{hovered.thing.name}</strong>
        <p>Customer Name: {customerNameOf(hovered.thing, data) ?? "NA"}</p>
        {url && (
          <OutsideLink href={url}>
            <ArrowUpOutlined aria-hidden rotate={45} /> Go to Customers Portal
          </OutsideLink>
        )}
      </div>
    );
    return { at, content };
  }

  override render() {
    return (
      <>
        <header>
          <h2>Things Status</h2>
          <MapLegend legends={legends} />
        </header>
        <MapView
          pins={this.pointers(this.props.data)}
          card={this.card()}
          onPinEnter={this.open}
          onPinClick={this.open}
          onClick={this.close}
        />
      </>
    );
  }
}
