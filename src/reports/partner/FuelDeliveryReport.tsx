import { Component } from "react";
import { omit } from "es-toolkit";
import { getCustomersSummary } from "@/data/endpoints/customers";
import { getServicesList } from "@/data/endpoints/services";
import { listOf } from "@/data/lenient";
import { getPagePath } from "@/data/page-paths";
import { type Outcome, replyOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { lastDays, type TimeRange } from "@/data/time";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { SummaryItem } from "../framework/builder";
import type { ReportProps } from "../framework/definition";
import { type Period, reportRangePresetsSixMonths } from "../framework/period";
import { ReportHeader } from "../framework/ReportHeader";
import { FactLines, LoadingCard, ReportCard } from "../framework/SectionBody";
import { fuelDeliverySummary } from "./fuel-delivery";
import "../framework/report-page.css";

interface State {
  range: TimeRange;
  /** Missing while it loads. */
  summaryData?: Outcome<SummaryItem[]>;
}

const period: Period = {
  control: "range",
  start: () => lastDays(7),
  presets: () => omit(reportRangePresetsSixMonths(), ["Today", "Yesterday", "This Week", "Last Week"]),
  format: "DD-MM-YYYY",
  monthsBack: Infinity,
};

/** The platform owner's one screen on fuel deliveries. */
export class FuelDeliveryReport extends Component<ReportProps, State> {
  override state: State = { range: period.start() };
  private readonly requests = new RequestSlots();
  /** The same for every period, so it is asked for once. */
  private activeCustomers?: number;

  override componentDidMount() {
    void this.getSummary();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private async getWorkorderList() {
    const [from, upto] = this.state.range;
    const query = `type=fuel_delivery&start_time=${from}&end_time=${upto}`;
    return listOf((await replyOf(getServicesList(this.props.client_id, query))).data);
  }

  private async getActiveCustomers() {
    this.activeCustomers ??=
      (await replyOf(getCustomersSummary(this.props.client_id))).summary?.active_customers ?? 0;
    return this.activeCustomers;
  }

  private readonly getSummary = async () => {
    const isCurrent = this.requests.claim("summary");
    this.setState({ summaryData: undefined });
    const replies = Promise.all([this.getWorkorderList(), this.getActiveCustomers()]);
    const summaryData = await settled(replies.then((both) => fuelDeliverySummary(...both)));
    if (isCurrent()) this.setState({ summaryData });
  };

  private readonly onRangeChange = (range: TimeRange) => this.setState({ range }, this.getSummary);

  private readonly goBackPage = () => this.props.history.push(getPagePath(this.props, "reports"));

  private renderSummary() {
    const { summaryData } = this.state;
    if (!summaryData) return <LoadingCard />;
    if (summaryData.kind !== "done")
      return <FailedNotice message={summaryData.message} onRetry={this.getSummary} />;
    return (
      <ReportCard>
        <FactLines items={summaryData.reply} />
      </ReportCard>
    );
  }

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
        {this.renderSummary()}
      </div>
    );
  }
}
