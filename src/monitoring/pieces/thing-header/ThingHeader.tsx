import { Component } from "react";
import type { PageProps } from "@/data/access";
import { isPellmoraThing } from "@/data/categories";
import { kindOf } from "@/data/categories/kinds";
import type { LatestRow } from "@/data/live";
import type { Thing, ThingsListResponse } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import { neighbourhoodOf } from "@/kit/maps/geometry";
import { placeOf } from "../pointers";
import { hasThingView } from "../thing-views";
import { detailedViewPath, listPath, realTimePath, type ThingView } from "./address";
import { categoryOf, headerRecordOf } from "./header";
import { loadMakes, type MakesByCategory } from "./makes";
import { GeneratorCommonHeader } from "../widgets/GeneratorCommonHeader";
import { getShortAddress, isDetailedViewEnabled, isRealTimePageEnabled } from "../widgets/thing-view";

interface Props {
  page: PageProps;
  view: ThingView;
  thing: Thing;
  row: LatestRow;
  totalData: ThingsListResponse;
  maintenance?: string;
  showDrawer(): void;
}

interface State {
  location?: string;
  makes?: MakesByCategory;
}

/** The header of the thing shown. Another thing gets one of its own, and its own address. */
export class ThingHeader extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();
  /** Where the thing was when its address was asked for. */
  private asked?: string;

  override componentDidMount() {
    this.asked = undefined;
    void this.updateAddress();
    void this.nameMake();
  }

  override componentDidUpdate() {
    void this.updateAddress();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private async nameMake() {
    const { page, thing, totalData } = this.props;
    const isCurrent = this.requests.claim("makes");
    const makes = await loadMakes(page, [thing], totalData.things_categories ?? []);
    if (isCurrent()) this.setState({ makes });
  }

  /** A vehicle drives on: every kilometre or so it may be another address. */
  private async updateAddress() {
    const { lat, lng } = placeOf(this.props.thing, this.props.row);
    if (lat === undefined || lng === undefined) return;
    const place = neighbourhoodOf({ lat, lng });
    if (place === this.asked) return;
    this.asked = place;
    const isCurrent = this.requests.claim("address");
    const location = await getShortAddress({ lat, lng });
    if (isCurrent()) this.setState({ location });
  }

  private readonly changeView = (view: string) => {
    const { page, thing } = this.props;
    if (view === this.props.view) return;
    page.history.push(
      view === "real-time" ? realTimePath(page, thing.id) : detailedViewPath(page, { thing_id: thing.id }),
    );
  };

  private get listPath() {
    return listPath(this.props.page, this.props.thing);
  }

  private readonly switchClose = () => this.props.page.history.push(this.listPath);

  override render() {
    const { page, thing, row, totalData, maintenance, showDrawer } = this.props;
    const { things = [], things_categories = [] } = totalData;
    const makes = this.state.makes?.[thing.category];
    const { lat, lng } = placeOf(thing, row);
    const isPlaced = lat !== undefined && lng !== undefined;
    return (
      <GeneratorCommonHeader
        head_obj={headerRecordOf(thing, row, things_categories, page.vendor_id, maintenance, makes)}
        showDrawer={showDrawer}
        hasPlace={!categoryOf(things_categories, thing)?.no_location && isPlaced}
        location={this.state.location}
        isPellmora={isPellmoraThing(thing.category, page.vendor_id)}
        detailed_view={
          isDetailedViewEnabled(thing.id, totalData) && hasThingView(page, "detailed-view", thing, true)
        }
        analog_view={
          isRealTimePageEnabled(thing.id, totalData) && hasThingView(page, "real-time", thing, true)
        }
        view_switch_value={this.props.view}
        changeView={this.changeView}
        is_close={
          (things.length > 1 || kindOf(thing.category)?.beginsOnMap) &&
          page.isServed?.(this.listPath) !== false
        }
        switchClose={this.switchClose}
      />
    );
  }
}
