import { Component } from "react";
import { ThingCategoryId, type Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { getThingMakeNames, type MakeNames } from "@/data/things";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { makesOf, type Operator } from "./figures";
import { makeWiseGraphdata, sliceColour } from "./graphs";
import { OperatorValueFilter } from "./OperatorValueFilter";

interface Props {
  page: ClientApplication;
  things: readonly Thing[];
}

interface State {
  beforeValue: Operator;
  /** The capacity as it is typed. */
  inputValue: string;
}

const noFilter: State = { beforeValue: "=", inputValue: "" };

/** Whose make the flow meters are. */
export class FlowMeterAssetInfo extends Component<Props, State> {
  override state = noFilter;

  operatorWithInputChange = (beforeValue: Operator, inputValue: string) =>
    this.setState({ beforeValue, inputValue });

  clearFilter = () => this.setState(noFilter);

  private readonly askNames = () => {
    const { client_id, application_id } = this.props.page;
    return getThingMakeNames(client_id, application_id, ThingCategoryId.flowMeter);
  };

  private renderMakes(names: MakeNames | undefined) {
    const { beforeValue, inputValue } = this.state;
    const makes = makesOf(this.props.things, beforeValue, inputValue, names);
    if (makes.length === 0) return <NoDataComponent height={300} />;
    return (
      <div className="flow-makes">
        <GraphHighcharts graphData={makeWiseGraphdata(makes)} />
        <ul aria-label="Makes">
          {makes.map(({ name }, place) => (
            <li key={name}>
              <i style={{ background: sliceColour(place) }} /> {name}
            </li>
          ))}
        </ul>
      </div>
    );
  }

  override render() {
    const { inputValue } = this.state;
    return (
      <section id="flow_meter_asset_info" className="flow-card klvr-card">
        <header>
          <h2>Flowmeter Makes</h2>
          <OperatorValueFilter
            {...this.state}
            placeholder="Capacity"
            closable={inputValue !== ""}
            operatorWithInputChange={this.operatorWithInputChange}
            clearFilter={this.clearFilter}
          />
        </header>
        <Asking ask={this.askNames}>
          {({ data, hasCome, hasFailed }) =>
            hasCome || hasFailed ? this.renderMakes(data) : <SkeletonRows />
          }
        </Asking>
      </section>
    );
  }
}
