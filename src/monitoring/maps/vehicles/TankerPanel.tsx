import { Component } from "react";
import DownOutlined from "@ant-design/icons/DownOutlined";
import UpOutlined from "@ant-design/icons/UpOutlined";
import { TrendPart } from "../../pieces/trend-part/TrendPart";
import { figureOf } from "../panels/figures";
import { PanelFigures } from "../panels/PanelFigures";
import { tankerChartsOf } from "./charts";
import { ExternalTank } from "./ExternalTank";
import { hasFuel, lifetimeDistanceOf, litresInTank, liveFiguresOf, tankOf } from "./figures";
import { amongOtherThings, type VehiclePanelProps } from "./options";
import { TankLevel } from "./TankLevel";
import { VehicleTop } from "./VehicleTop";

interface State {
  show_param_details: boolean;
}

/** A tanker truck: its load matters most, so the truck's own values are folded away at first. */
export class TankerPanel extends Component<VehiclePanelProps, State> {
  override state: State = { show_param_details: false };

  override render() {
    const { options = amongOtherThings, ...panel } = this.props;
    const { thing, row } = panel;
    const isShown = this.state.show_param_details;
    const figures = [
      { key: "distance_travelled", name: "Lifetime Total Distance:", ...lifetimeDistanceOf(thing) },
      ...(hasFuel(thing) ? [figureOf("fuel", "Current Fuel Level:", litresInTank(thing, row), "L")] : []),
    ];
    return (
      <>
        <VehicleTop {...panel} options={options} />
        <section className="vehicle-section">
          <h3>Vehicle Data</h3>
          <PanelFigures figures={figures} isList hasIcons />
          {isShown && (
            <>
              <h3>Parameters</h3>
              <div className="map-panel-beside">
                {hasFuel(thing) && <TankLevel tank={tankOf(thing, row, "fuel")} />}
                <PanelFigures figures={liveFiguresOf(thing, row, [])} isList />
              </div>
              <TrendPart
                {...panel}
                title="Runhour - Fuel Trend"
                charts={tankerChartsOf(thing)}
                ranges={options.ranges}
                isAlwaysDaily
              />
            </>
          )}
          <button
            type="button"
            className="klvr-button-link"
            aria-expanded={isShown}
            onClick={() => this.setState({ show_param_details: !isShown })}
          >
            {isShown ? "Hide vehicle parameters & trends " : "Show vehicle parameters & trends "}
            {isShown ? <UpOutlined aria-hidden /> : <DownOutlined aria-hidden />}
          </button>
        </section>
        <ExternalTank {...panel} ranges={options.chamberRanges} />
      </>
    );
  }
}
