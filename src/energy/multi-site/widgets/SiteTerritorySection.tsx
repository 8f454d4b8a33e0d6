import { Component } from "react";
import type { ServiceTicket, Territory } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { TwinTabs } from "@/kit/controls/TwinTabs";
import { NewDay } from "@/kit/dates/NewDay";
import { Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { getTerritoryBreakup, piesOf, type Metrics } from "../breakup";
import { FIGURES_EVERY, getDgMetricsData, type SiteThings } from "../load";
import { buildBreadcrumb, rootNodeId, type TerritoryChoice } from "../territories";
import { SitePieChart } from "./SitePieChart";
import { SiteTerritoryTable, type TerritoryTab } from "./SiteTerritoryTable";
import { TerritoryFilter } from "./TerritoryFilter";

interface Props extends SiteThings {
  ids: ClientApplication;
  territories: readonly Territory[];
  openOrders: Answer<ServiceTicket[]>;
}

interface State {
  tab: TerritoryTab;
  choice: TerritoryChoice;
  /** They are asked for at the first look at them, and kept. */
  wantsMetrics: boolean;
}

const tabs: { value: TerritoryTab; name: string }[] = [
  { value: "compliance", name: "Compliance" },
  { value: "metrics", name: "Machine Metrics" },
];

/** Compares what lies right below the chosen territory. */
export class SiteTerritorySection extends Component<Props, State> {
  override state: State = { tab: "compliance", choice: { types: [] }, wantsMetrics: false };

  changeTab = (tab: TerritoryTab) =>
    this.setState(({ wantsMetrics }) => ({ tab, wantsMetrics: wantsMetrics || tab === "metrics" }));

  changeTerritory = (choice: TerritoryChoice) => this.setState({ choice });

  private readonly body = (metrics: Answer<Metrics>) => {
    const { territories, things, openOrders } = this.props;
    const { tab, choice } = this.state;
    const { territory_id = rootNodeId, types } = choice;
    const sources = { territories, things, types, orders: openOrders.data, metrics: metrics.data };
    const rows = getTerritoryBreakup(territory_id, sources);
    const pies = piesOf(rows);
    const title = territory_id === rootNodeId ? "Territories" : "Sites";
    return (
      <div className="site-ds-territory-body">
        <div>
          <Answered<unknown> answer={tab === "metrics" ? metrics : openOrders}>
            {() => <SiteTerritoryTable title={title} tab={tab} rows={rows} />}
          </Answered>
        </div>
        <SitePieChart name="Devices" data={pies.devices} />
        <SitePieChart name="Things" data={pies.things} />
      </div>
    );
  };

  override render() {
    const { ids, territories, things, categories } = this.props;
    const { tab, choice, wantsMetrics } = this.state;
    const breadcrumb = buildBreadcrumb(territories, choice.territory_id);
    return (
      <section className="klvr-card site-ds-widget site-ds-territory" aria-label="Territories and sites">
        <header>
          <TwinTabs noColor tab_array={tabs} value={tab} onChange={this.changeTab} />
          <p className="site-ds-breadcrumb">{breadcrumb.map(({ name }) => name).join(" / ")}</p>
          <TerritoryFilter
            data={territories}
            thingCategories={categories}
            value={choice}
            changeTerritory={this.changeTerritory}
          />
        </header>
        <Asking waits={!wantsMetrics} every={FIGURES_EVERY} ask={() => getDgMetricsData(ids, things)}>
          {(answer) => (
            <>
              <NewDay onBegin={answer.retry} />
              {this.body(answer)}
            </>
          )}
        </Asking>
      </section>
    );
  }
}
