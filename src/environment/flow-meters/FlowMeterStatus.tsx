import { Component } from "react";
import type { PageProps } from "@/data/access";
import { buildThingCategories, isPellmoraVendor } from "@/data/categories";
import { getClientThingsList } from "@/data/endpoints/things";
import {
  getOnlineOfflineArray,
  LiveFeed,
  realTimeEventsUpdate,
  type Connectivity,
  type LiveBucket,
} from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { groupThingsByStatus } from "@/data/things";
import picture from "@/kit/figures/flow-meter.svg";
import { ThingStatusCounts } from "@/kit/figures/ThingStatusCounts";
import { runStatusOf } from "./figures";

interface Props {
  page: PageProps;
  things: readonly Thing[];
}

interface State {
  offlineArray: Connectivity[];
}

/** How many of the meters are connected, kept live. */
export class FlowMeterStatus extends Component<Props, State> {
  override state: State = { offlineArray: getOnlineOfflineArray(this.props.things) };
  private live = new LiveFeed();

  override componentDidMount() {
    this.live = new LiveFeed();
    this.live.open({
      subscriptions: () => ({ events: this.ids }),
      flushEvery: 60_000,
      onFlush: this.handleFlush,
      catchUp: this.catchUp,
    });
  }

  override componentWillUnmount() {
    this.live.close();
  }

  private get ids() {
    const { client_id, application_id } = this.props.page;
    return { client_id, application_id };
  }

  private readonly handleFlush = ({ event_data }: LiveBucket) =>
    this.setState(({ offlineArray }) => ({ offlineArray: realTimeEventsUpdate(offlineArray, event_data) }));

  private readonly catchUp = async () => {
    const { things } = await replyOf(getClientThingsList(this.ids));
    this.setState({ offlineArray: getOnlineOfflineArray(things) });
  };

  override render() {
    const { page, things } = this.props;
    const categories = buildThingCategories(isPellmoraVendor(page.vendor_id ?? ""));
    const { status_options = [] } = categories.find(({ id }) => id === ThingCategoryId.flowMeter) ?? {};
    const states = things.map((thing) => ({
      on_off_moving_status: runStatusOf(thing, this.state.offlineArray),
      status_options,
    }));
    return (
      <div className="flow-status klvr-card">
        <img src={picture} alt="" />
        <ThingStatusCounts
          data={groupThingsByStatus(states)}
          status_options={status_options}
          totalAssetName="Flow Meter"
        />
      </div>
    );
  }
}
