import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getAqiParameters } from "@/data/air-quality";
import type { LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import type { LiveList } from "@/monitoring";
import { AirQualityStationPanel } from "./AirQualityStationPanel";
import { AirQualityStationDetails } from "./details/AirQualityStationDetails";
import { getAqiDetailData, type StationIndex } from "./station-index";

/** What an address shows that names none of the customer's stations. */
const unknownThing: Thing = { id: 0, name: "No Thing Found", category: ThingCategoryId.environmentStation };
const noRow: LatestRow = { thing_id: 0, time: 0, type: "raw", data: {} };

interface Props {
  page: PageProps;
  live: LiveList;
  thing?: Thing;
  row?: LatestRow;
  panelClose(): void;
}

interface State {
  /** Absent while it is asked for. */
  index?: StationIndex | "failed";
}

/** The panel beside the map and the details below it, which share the station's index. */
export class SelectedStation extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.load();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly load = async () => {
    const { page, thing } = this.props;
    if (!thing || getAqiParameters(thing).length === 0) return;
    const isCurrent = this.requests.claim("index");
    this.setState({ index: undefined });
    const index = await getAqiDetailData(page, thing).catch(() => "failed" as const);
    if (isCurrent()) this.setState({ index });
  };

  override render() {
    const { page, live, thing = unknownThing, row = noRow, panelClose } = this.props;
    const station = { page, thing, row, index: this.state.index, retry: this.load };
    return (
      <>
        <AirQualityStationPanel {...station} panelClose={panelClose} />
        {this.props.thing && <AirQualityStationDetails {...station} live={live} />}
      </>
    );
  }
}
