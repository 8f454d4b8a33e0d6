import { PureComponent } from "react";
import { figureText } from "@/data/generator-figures";
import type { ClientApplication } from "@/data/requests/endpoint";
import { RENEWAL } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { TwinTabs } from "@/kit/controls/TwinTabs";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { loadConsumption, type Consumption, type Grouping } from "./consumption";
import { siteDailyGraphObj, siteTotalGraphObj } from "./graphs";

const groupings: { value: Grouping; name: string }[] = [
  { value: "daily", name: "Daily" },
  { value: "monthly", name: "Monthly" },
];

const figures = (consumption: Consumption) => (
  <>
    <p className="site-consumption-total">
      Total Energy Consumption{" "}
      <strong>{figureText(consumption.total.dg + consumption.total.mains, "kWh")}</strong>
    </p>
    <div className="site-consumption-charts">
      <GraphHighcharts graphData={siteDailyGraphObj(consumption)} />
      <GraphHighcharts graphData={siteTotalGraphObj(consumption)} />
    </div>
  </>
);

/** Where the warehouse's energy came from, by the day or by the month. */
export class SiteEnergyConsumptionPanel extends PureComponent<ClientApplication, { grouping: Grouping }> {
  override state = { grouping: "daily" as Grouping };

  siteOptionClicked = (grouping: Grouping) => this.setState({ grouping });

  override render() {
    const { grouping } = this.state;
    return (
      <section id="site_parameters" className="klvr-card site-consumption">
        <header>
          <h2>Site Energy Consumption</h2>
          <TwinTabs tab_array={groupings} value={grouping} onChange={this.siteOptionClicked} />
        </header>
        <Asking question={grouping} every={RENEWAL} ask={() => loadConsumption(this.props, grouping)}>
          {(answer) => <Answered answer={answer}>{figures}</Answered>}
        </Asking>
      </section>
    );
  }
}
