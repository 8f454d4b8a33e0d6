import { Component, lazy, Suspense } from "react";
import type { PageProps } from "@/data/access";
import { getMonthlyDataCount, getPlatformDashboardData } from "@/data/endpoints/customers";
import { getPagePath } from "@/data/page-paths";
import type { PlatformDashboardData } from "@/data/records";
import { remember } from "@/data/remember";
import { type Failure, outcomeOf, replyOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import { RENEWAL } from "@/data/time";
import { AccessDenied, Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { filterBarOf } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { showTitle } from "@/kit/text/page-title";
import { customersViewerOf } from "../viewer";
import { CountTiles } from "./CountTiles";
import { type DashboardFilterValues, filtersOf, filterQueryOf } from "./filters";
import "./dashboard.css";

// The counts don't wait for these, and a phone never needs the map.
const PlatformThingsMap = lazy(async () => ({
  default: (await import("./PlatformThingsMap")).PlatformThingsMap,
}));
const TrendChart = lazy(async () => ({ default: (await import("./TrendChart")).TrendChart }));

interface State {
  values: DashboardFilterValues;
  /** The last good reply: its lists are the filters' choices also while another is on its way. */
  all_data?: Partial<PlatformDashboardData>;
  isLoading: boolean;
  failure?: Failure;
}

/** How many things, devices, users and customers the platform or a partner has, where, and since when. */
export class Dashboard extends Component<PageProps, State> {
  override state: State = { values: {}, isLoading: true };
  private readonly requests = new RequestSlots();
  private readonly filters = remember(filtersOf);
  private restoreTitle?: () => void;

  override componentDidMount() {
    this.restoreTitle = showTitle("Dashboard - Kelvra IOT Platform");
    this.nameAddress();
    void this.fetchDashboardData();
  }

  override componentDidUpdate({ location }: PageProps) {
    if (location.pathname !== this.props.location.pathname) this.nameAddress();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.restoreTitle?.();
  }

  /** As the first page it also stands at the application's own path. */
  private nameAddress() {
    const { clubbed, location, history } = this.props;
    if (!clubbed && !location.pathname.includes("/dashboard"))
      history.replace(getPagePath(this.props, "dashboard"));
  }

  private readonly fetchDashboardData = async () => {
    const isCurrent = this.requests.claim("figures");
    this.setState({ isLoading: true, failure: undefined });
    const query = filterQueryOf(this.state.values);
    const outcome = await outcomeOf(getPlatformDashboardData(this.props.client_id, query));
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ all_data: outcome.reply, isLoading: false });
    else this.setState({ failure: outcome, isLoading: false });
  };

  private readonly onFilterChange = (values: DashboardFilterValues) =>
    this.setState({ values }, this.fetchDashboardData);

  private figures() {
    const { all_data, isLoading, failure } = this.state;
    if (failure?.kind === "refused") return <AccessDenied message={failure.message} />;
    if (failure || isLoading || !all_data) {
      return (
        <div className="klvr-card platform-figures-place">
          {failure ? (
            <FailedNotice failure={failure} onRetry={this.fetchDashboardData} />
          ) : (
            <SkeletonRows count={2} />
          )}
        </div>
      );
    }
    if (isPhone()) return <CountTiles data={all_data} isShort />;
    if (!all_data.things_array?.length) {
      return (
        <div className="klvr-card platform-figures-place">
          <NoDataComponent page_name="thing" text="No Things Found!" />
        </div>
      );
    }
    return (
      <div className="platform-figures">
        <section className="klvr-card platform-map">
          <PartGuard name="The map">
            <Suspense fallback={<SkeletonRows />}>
              <PlatformThingsMap data={all_data} />
            </Suspense>
          </PartGuard>
        </section>
        <CountTiles data={all_data} isShort={false} />
      </div>
    );
  }

  private trend() {
    return (
      <section className="klvr-card platform-trend">
        <h2>{isPhone() ? "Things & Devices Growth" : "Things and Devices Trends"}</h2>
        <Asking every={RENEWAL} ask={() => replyOf(getMonthlyDataCount(this.props.client_id))}>
          {(answer) => (
            <Answered answer={answer}>
              {(monthly) => (
                <PartGuard name="The chart">
                  <Suspense fallback={<SkeletonRows />}>
                    <TrendChart monthly={monthly} />
                  </Suspense>
                </PartGuard>
              )}
            </Answered>
          )}
        </Asking>
      </section>
    );
  }

  override render() {
    const { all_data, values } = this.state;
    const filters = this.filters(all_data, customersViewerOf(this.props).side === "owner", isPhone());
    return (
      <ListPage
        id="kelvra_iot_platform_dashboard"
        className={this.props.clubbed ? "below-title" : undefined}
        title={!this.props.clubbed && "Dashboard"}
        filters={all_data && filterBarOf(filters, values, this.onFilterChange)}
        onClear={isPhone() ? undefined : () => this.onFilterChange({})}
        isLoaded
        onRetry={this.fetchDashboardData}
      >
        {this.figures()}
        {this.trend()}
      </ListPage>
    );
  }
}
