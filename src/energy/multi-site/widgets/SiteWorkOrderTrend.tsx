import { Component } from "react";
import type { ServiceTicket, Territory } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { LISTS_EVERY, loadOrders, type SiteThings } from "../load";
import { sitesBelow, type TerritoryChoice } from "../territories";
import { buildWorkorderTrend, ordersOf } from "../work-orders";
import { ranges, SiteDateRangeSelector, type RangeName } from "./SiteDateRangeSelector";
import { SiteWorkOrderChart } from "./SiteWorkOrderChart";
import { TerritoryFilter } from "./TerritoryFilter";

interface Props extends SiteThings {
  ids: ClientApplication;
  territories: readonly Territory[];
}

interface State {
  range: RangeName;
  choice: TerritoryChoice;
}

const TITLE = "Work Order Trend";

/** Only another range needs a request: the filter picks from the work orders that are there. */
export class SiteWorkOrderTrend extends Component<Props, State> {
  override state: State = { range: "This Month", choice: { types: [] } };

  changeFilter = (choice: TerritoryChoice) => this.setState({ choice });
  onDateChange = (range: RangeName) => this.setState({ range });

  private readonly trend = (orders: ServiceTicket[]) => {
    const { territories, things } = this.props;
    const { territory_id, types } = this.state.choice;
    const sites = territory_id === undefined ? undefined : sitesBelow(territories, territory_id);
    const days = buildWorkorderTrend(ordersOf(orders, sites, types, things));
    return days.length > 0 ? (
      <SiteWorkOrderChart values={days} />
    ) : (
      <NoDataComponent text="No workorders available" />
    );
  };

  override render() {
    const { ids, territories, categories } = this.props;
    const { range, choice } = this.state;
    return (
      <section className="klvr-card site-ds-widget site-ds-trend" aria-label={TITLE}>
        <header>
          <h2>{TITLE}</h2>
          <TerritoryFilter
            withSites
            data={territories}
            thingCategories={categories}
            value={choice}
            changeTerritory={this.changeFilter}
          />
          <SiteDateRangeSelector of={TITLE} value={range} onChange={this.onDateChange} />
        </header>
        <Asking question={range} every={LISTS_EVERY} ask={() => loadOrders(ids, ranges[range]())}>
          {(answer) => <Answered answer={answer}>{this.trend}</Answered>}
        </Asking>
      </section>
    );
  }
}
