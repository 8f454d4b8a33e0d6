import { Component, type ReactNode } from "react";
import { type PageProps } from "@/data/access";
import { getVendorRentalOrders } from "@/data/endpoints/rental";
import { getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { getPagePath } from "@/data/page-paths";
import type { RentalOrders } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AccessDenied, Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Awaited } from "@/kit/feedback/Awaited";
import { SlowNotice } from "@/kit/feedback/SlowNotice";
import { Figures } from "@/kit/text/Figures";
import { loadPartner } from "../orders/request";
import { currencyOf, orderIdsOf, vendorOf } from "../orders/rules";
import { getBillTrendData, pieOf, revenueDetails, type Share, thingsDetails } from "./figures";
import "./dashboard.css";

interface TotalsProps {
  labels: readonly [total: string, thisMonth: string];
  /** The last one is that of the month before. */
  figures: readonly ReactNode[];
}

const Totals = ({ labels, figures }: TotalsProps) => (
  <Figures
    className="rental-totals"
    figures={[
      { name: labels[0], value: figures[0] },
      {
        name: labels[1],
        value: (
          <>
            {figures[1]} <small>Last month {figures[2]}</small>
          </>
        ),
      },
    ]}
  />
);

interface SharesProps {
  shares: readonly Share[];
  decimals: number;
  isAwaited?: boolean;
}

const Shares = ({ shares, decimals, isAwaited }: SharesProps) => (
  <div className="rental-shares">
    <Figures
      figures={shares.map(({ name, count, color }) => ({
        name: (
          <>
            <i style={{ background: color }} /> {name}
          </>
        ),
        value: isAwaited ? <Awaited digits={2} /> : count,
      }))}
    />
    <GraphHighcharts graphData={pieOf(shares, decimals)} isAwaited={isAwaited} />
  </div>
);

const awaitedThings = thingsDetails({});
const amount = <Awaited digits={9} />;
const count = <Awaited digits={2} />;

/** A rental vendor's revenue, orders and things. The orders and the things each load and fail alone. */
export class RentalDashboard extends Component<PageProps> {
  override componentDidMount() {
    const { clubbed, location, history } = this.props;
    if (!clubbed && !location.pathname.includes("/order-dashboard"))
      history.replace(getPagePath(this.props, "order-dashboard"));
  }

  private readonly loadOrders = async () => {
    const vendor = vendorOf(this.props);
    const request = getVendorRentalOrders(orderIdsOf(vendor), { page_no: 1, results_per_page: 1 });
    const [{ data }] = await Promise.all([replyOf(request), loadPartner(vendor)]);
    return data;
  };

  private readonly loadThings = async () => {
    const { client_id, application_id } = this.props;
    return thingsDetails(await replyOf(getVendorThingsList({ vendor_id: client_id, application_id })));
  };

  private readonly renderThings = (things: Answer<ReturnType<typeof thingsDetails>>) => (
    <>
      <section className="klvr-card">
        <h2>Things Availability</h2>
        <Answered
          answer={things}
          waiting={<Shares isAwaited shares={awaitedThings.availability} decimals={2} />}
        >
          {({ availability }) => <Shares shares={availability} decimals={2} />}
        </Answered>
      </section>
      <section className="klvr-card">
        <h2>
          Functional Things <small>On basis of Functionality</small>
        </h2>
        <Answered
          answer={things}
          waiting={<Shares isAwaited shares={awaitedThings.functionality} decimals={1} />}
        >
          {({ functionality }) => <Shares shares={functionality} decimals={1} />}
        </Answered>
      </section>
    </>
  );

  private readonly renderAll = (orders: Answer<RentalOrders | undefined>) => {
    const hasRevenue = !vendorOf(this.props).isTestDrive;
    const currency = currencyOf(this.props);
    const figures = revenueDetails(orders.data?.summary ?? undefined);
    const revenues = [figures.total_rev, figures.this_month_rev, figures.last_month_rev];
    const revenueLabels = ["Total Revenue till now", "This month revenue"] as const;
    const orderLabels = ["Total Order", "This month order"] as const;
    return (
      <div id="rental_dashboard">
        {!this.props.clubbed && !isPhone() && <h1 className="wide">Order Dashboard</h1>}
        {hasRevenue && (
          <section className="klvr-card">
            <h2>Revenue</h2>
            <Answered
              answer={orders}
              waiting={<Totals labels={revenueLabels} figures={[amount, amount, amount]} />}
            >
              {() => (
                <Totals
                  labels={revenueLabels}
                  figures={revenues.map((revenue) => `${currency} ${revenue}`)}
                />
              )}
            </Answered>
          </section>
        )}
        <section className={hasRevenue ? "klvr-card" : "klvr-card wide"}>
          <h2>Orders</h2>
          <Answered
            answer={orders}
            waiting={
              <>
                <SlowNotice />
                <Totals labels={orderLabels} figures={[count, count, count]} />
              </>
            }
          >
            {() => (
              <Totals
                labels={orderLabels}
                figures={[figures.total_order, figures.this_month_order, figures.last_month_order]}
              />
            )}
          </Answered>
        </section>
        <Asking ask={this.loadThings}>{this.renderThings}</Asking>
        {hasRevenue && (
          <section className="klvr-card wide">
            <h2>Revenue Trend</h2>
            <Answered
              answer={orders}
              waiting={<GraphHighcharts graphData={getBillTrendData([], currency)} isAwaited />}
            >
              {(data) => <GraphHighcharts graphData={getBillTrendData(listOf(data?.bill_trend), currency)} />}
            </Answered>
          </section>
        )}
      </div>
    );
  };

  override render() {
    if (!this.props.enabled_features.includes("ThingsRental:ThingsRental")) return <AccessDenied />;
    return <Asking ask={this.loadOrders}>{this.renderAll}</Asking>;
  }
}
