import { Component } from "react";
import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import { classes } from "@/kit/controls/classes";
import { genericThings } from "../live-things/generic-things";
import { LiveThings } from "../live-things/LiveThings";
import type { LiveList, LiveThingsOptions } from "../live-things/options";
import { NoThingFound } from "../pieces/NoThingFound";
import { readAddress, realTimePath } from "../pieces/thing-header/address";
import { ThingFrame } from "../pieces/thing-header/ThingFrame";
import { isRealTimePageEnabled } from "../pieces/widgets/thing-view";
import { RealTimeBody } from "./RealTimeBody";
import "../pieces/thing-page.css";

interface Props {
  page: PageProps;
  live: LiveList;
}

class Dials extends Component<Props> {
  override componentDidMount() {
    this.nameThing();
  }

  override componentDidUpdate({ page }: Props) {
    if (page.location.search !== this.props.page.location.search) this.nameThing();
  }

  private get named() {
    return readAddress(this.props.page.location.search).thing_id;
  }

  /** Who opens the page without naming a thing can still come back to the one that was shown. */
  private nameThing() {
    const { page, live } = this.props;
    const [first] = live.things;
    if (first && !this.named) page.history.name(realTimePath(page, first.id));
  }

  thingsDrawerClick = (thing_id: number) =>
    this.props.page.history.push(realTimePath(this.props.page, thing_id));

  override render() {
    const { page, live } = this.props;
    const thing = findByThing(live.things, this.named ?? live.things[0]?.id);
    const row = findByThing(live.rows, thing?.id);
    if (!thing || !row) return <NoThingFound others={live.things} onChoose={this.thingsDrawerClick} />;
    const subject = { page, live, thing, row };
    return (
      <div
        id="generic_real_time"
        className={classes("thing-page", page.bannerToBeShown && "realtime-banner")}
      >
        <ThingFrame {...subject} view="real-time" onChoose={this.thingsDrawerClick} />
        <RealTimeBody {...subject} />
      </div>
    );
  }
}

const options: LiveThingsOptions = {
  ...genericThings,
  keep: ({ id }, totalData) => isRealTimePageEnabled(id, totalData),
};

/** The newest values of one thing of any kind, on dials and counters. */
export const GenericRealTime = (page: PageProps) => (
  <LiveThings page={page} options={options}>
    {(live) => <Dials page={page} live={live} />}
  </LiveThings>
);
