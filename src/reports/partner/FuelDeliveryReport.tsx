import { Component } from "react";
import { omit } from "es-toolkit";
import { getCustomersSummary } from "@/data/endpoints/customers";
import { getServicesList } from "@/data/endpoints/services";
import { listOf } from "@/data/lenient";
import { getPagePath } from "@/data/page-paths";
import { replyOf } from "@/data/requests/outcome";
import { type ChosenPeriod, rangeNow } from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import type { ReportProps } from "../framework/definition";
import { type Period, reportRangePresetsSixMonths } from "../framework/period";
import { ReportHeader } from "../framework/ReportHeader";
import { FactLines, LoadingCard, ReportCard } from "../framework/SectionBody";
import { fuelDeliverySummary } from "./fuel-delivery";
import "../framework/report-page.css";

interface State {
  range: ChosenPeriod;
}

const period: Period = {
  control: "range",
  start: () => "Last 7 days",
  presets: () => omit(reportRangePresetsSixMonths(), ["Today", "Yesterday", "This Week", "Last Week"]),
  format: "DD-MM-YYYY",
  monthsBack: Infinity,
};

/** The platform owner's one screen on fuel deliveries. */
export class FuelDeliveryReport extends Component<ReportProps, State> {
  override state: State = { range: period.start() };
  /** The same for every period, so it is asked for once. */
  private activeCustomers?: number;

  private async getWorkorderList() {
    const [from, upto] = rangeNow(this.state.range, period.presets)!;
    const query = { type: "fuel_delivery", start_time: from, end_time: upto };
    return listOf((await replyOf(getServicesList(this.props.client_id, query))).data);
  }

  private async getActiveCustomers() {
    this.activeCustomers ??=
      (await replyOf(getCustomersSummary(this.props.client_id))).summary?.active_customers ?? 0;
    return this.activeCustomers;
  }

  private readonly getSummary = async () =>
    fuelDeliverySummary(...(await Promise.all([this.getWorkorderList(), this.getActiveCustomers()])));

  private readonly onRangeChange = (range: ChosenPeriod) => this.setState({ range });

  private readonly goBackPage = () => this.props.history.returnTo(getPagePath(this.props, "reports"));

  override render() {
    return (
      <div id="fuel_delivery_report" className="report-page">
        <ReportHeader
          title="Fuel Delivery Summary"
          onBack={this.goBackPage}
          period={period}
          range={this.state.range}
          onRangeChange={this.onRangeChange}
        />
        <NewDay onBegin={() => this.forceUpdate()} />
        <Asking question={rangeNow(this.state.range, period.presets)} ask={this.getSummary}>
          {(answer) => (
            <Answered answer={answer} waiting={<LoadingCard />}>
              {(items) => (
                <ReportCard ofFacts>
                  <FactLines items={items} />
                </ReportCard>
              )}
            </Answered>
          )}
        </Asking>
      </div>
    );
  }
}
