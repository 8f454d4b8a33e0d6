import { Component, lazy } from "react";
import type { PageProps } from "@/data/access";
import { getMonthlyDataCount, getPlatformDashboardData } from "@/data/endpoints/customers";
import { getPagePath } from "@/data/page-paths";
import type { PlatformDashboardData } from "@/data/records";
import { remember } from "@/data/remember";
import { replyOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { AccessDenied, Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { SlowNotice } from "@/kit/feedback/SlowNotice";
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

type Figures = Partial<PlatformDashboardData>;

interface State {
  values: DashboardFilterValues;
  /** The last good reply: its lists are the filters' choices also while another is on its way. */
  all_data?: Figures;
}

/** How many things, devices, users and customers the platform or a partner has, where, and since when. */
export class Dashboard extends Component<PageProps, State> {
  override state: State = { values: {} };
  private readonly filters = remember(filtersOf);
  private restoreTitle?: () => void;

  override componentDidMount() {
    this.restoreTitle = showTitle("Dashboard - Kelvra IOT Platform");
    this.nameAddress();
  }

  override componentDidUpdate({ location }: PageProps) {
    if (location.pathname !== this.props.location.pathname) this.nameAddress();
  }

  override componentWillUnmount() {
    this.restoreTitle?.();
  }

  /** As the first page it also stands at the application's own path. */
  private nameAddress() {
    const { clubbed, location, history } = this.props;
    if (!clubbed && !location.pathname.includes("/dashboard"))
      history.replace(getPagePath(this.props, "dashboard"));
  }

  private readonly fetchDashboardData = (): Promise<Figures> =>
    replyOf(getPlatformDashboardData(this.props.client_id, filterQueryOf(this.state.values)));

  private readonly onFilterChange = (values: DashboardFilterValues) => this.setState({ values });

  private figures(answer: Answer<Figures>) {
    const { hasCome, failure, retry } = answer;
    if (hasCome) return <Answered answer={answer}>{this.countsAndMap}</Answered>;
    if (failure?.kind === "refused") return <AccessDenied message={failure.message} />;
    if (!failure && isPhone()) {
      return (
        <>
          <SlowNotice />
          <CountTiles isShort />
        </>
      );
    }
    return (
      <div className="klvr-card platform-figures-place">
        {failure ? <FailedNotice failure={failure} onRetry={retry} /> : <SkeletonRows count={2} />}
      </div>
    );
  }

  private readonly countsAndMap = (data: Figures) => {
    if (isPhone()) return <CountTiles data={data} isShort />;
    if (!data.things_array?.length) {
      return (
        <div className="klvr-card platform-figures-place">
          <NoDataComponent page_name="thing" text="No Things Found!" />
        </div>
      );
    }
    return (
      <div className="platform-figures">
        <section className="klvr-card platform-map">
          <LazyPart name="The map" waiting={<SkeletonRows />}>
            <PlatformThingsMap data={data} />
          </LazyPart>
        </section>
        <CountTiles data={data} isShort={false} />
      </div>
    );
  };

  private trend() {
    return (
      <section className="klvr-card platform-trend">
        <h2>{isPhone() ? "Things & Devices Growth" : "Things and Devices Trends"}</h2>
        <Asking ask={() => replyOf(getMonthlyDataCount(this.props.client_id))}>
          {(answer) => (
            <Answered answer={answer}>
              {(monthly) => (
                <LazyPart name="The chart" waiting={<SkeletonRows />}>
                  <TrendChart
                    // A chart keeps the height that it was created with.
                    key={String(isPhone())}
                    monthly={monthly}
                  />
                </LazyPart>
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
      <Asking
        question={values}
        ask={this.fetchDashboardData}
        onAnswer={(reply) => this.setState({ all_data: reply })}
      >
        {(answer) => (
          <ListPage
            id="kelvra_iot_platform_dashboard"
            className={this.props.clubbed ? "below-title" : undefined}
            title={!this.props.clubbed && "Dashboard"}
            filters={all_data && filterBarOf(filters, values, this.onFilterChange)}
            onClear={isPhone() ? undefined : () => this.onFilterChange({})}
            isLoaded
            onRetry={answer.retry}
          >
            {this.figures(answer)}
            {this.trend()}
          </ListPage>
        )}
      </Asking>
    );
  }
}
