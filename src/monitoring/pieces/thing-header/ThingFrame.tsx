import { Component } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { findByThing, type LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";
import { NextMaintenance } from "../../live-things/NextMaintenance";
import type { LiveList } from "../../live-things/options";
import { ThingSelectDrawer } from "../widgets/ThingSelectDrawer";
import type { ThingView } from "./address";
import { drawerThingsOf } from "./header";
import { ThingHeader } from "./ThingHeader";

interface Props {
  page: PageProps;
  view: ThingView;
  live: LiveList;
  thing: Thing;
  row: LatestRow;
  /** The user wants to see another thing. */
  onChoose(thing_id: number): void;
}

interface State {
  drawerVisible: boolean;
}

/** Header and things drawer of the pages that show one thing of any kind. */
export class ThingFrame extends Component<Props, State> {
  override state: State = { drawerVisible: false };
  private stopListening = noop;

  override componentDidMount() {
    this.stopListening = this.props.live.listen({
      shows: (messages) =>
        this.state.drawerVisible || findByThing(messages, this.props.thing.id) !== undefined,
    });
  }

  override componentWillUnmount() {
    this.stopListening();
  }

  showDrawer = () => this.setState({ drawerVisible: true });
  closeDrawer = () => this.setState({ drawerVisible: false });

  thingsDrawerClick = (thing_id: number) => {
    this.closeDrawer();
    if (thing_id !== this.props.thing.id) this.props.onChoose(thing_id);
  };

  override render() {
    const { page, view, live, thing, row } = this.props;
    const { things, rows, totalData } = live;
    const { drawerVisible } = this.state;
    return (
      <>
        <ThingSelectDrawer
          things={drawerVisible ? drawerThingsOf(things, rows, totalData.things_categories ?? []) : []}
          thingId={thing.id}
          drawerVisible={drawerVisible}
          thingsDrawerClick={this.thingsDrawerClick}
          closeDrawer={this.closeDrawer}
        />
        <NextMaintenance client_id={page.client_id} thing_id={thing.id} live={live}>
          {(maintenance) => (
            <ThingHeader
              key={thing.id}
              page={page}
              view={view}
              thing={thing}
              row={row}
              totalData={totalData}
              maintenance={maintenance}
              showDrawer={this.showDrawer}
            />
          )}
        </NextMaintenance>
      </>
    );
  }
}
