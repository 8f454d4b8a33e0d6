import { Component } from "react";
import type { Thing } from "@/data/records";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { makesOf, type Operator } from "./figures";
import { makeWiseGraphdata, sliceColour } from "./graphs";
import { OperatorValueFilter } from "./OperatorValueFilter";

interface State {
  beforeValue: Operator;
  /** The capacity as it is typed. */
  inputValue: string;
}

const noFilter: State = { beforeValue: "=", inputValue: "" };

/** Whose make the flow meters are. */
export class FlowMeterAssetInfo extends Component<{ things: readonly Thing[] }, State> {
  override state = noFilter;

  operatorWithInputChange = (beforeValue: Operator, inputValue: string) =>
    this.setState({ beforeValue, inputValue });

  clearFilter = () => this.setState(noFilter);

  override render() {
    const { beforeValue, inputValue } = this.state;
    const makes = makesOf(this.props.things, beforeValue, inputValue);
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
        {makes.length === 0 ? (
          <NoDataComponent height={300} />
        ) : (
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
        )}
      </section>
    );
  }
}
