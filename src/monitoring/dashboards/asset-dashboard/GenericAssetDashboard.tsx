import { Component, lazy, Suspense, type ComponentType } from "react";
import { type PageProps, viewerOf } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { filterDgInIotThingsByProps } from "@/data/page-paths";
import { ThingCategoryId, type ThingsListResponse } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import { outcomeOf, type Failure } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSelect } from "@/kit/controls/AntSelect";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { Loading } from "@/kit/feedback/Loading";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { assetCategoriesOf, type AssetCategory } from "./categories";
import type { AssetDashboardProps } from "./dashboard-props";
import "./asset-dashboard.css";

/** Each category's dashboard comes when it is first chosen. */
const dashboards: Partial<Record<number, ComponentType<AssetDashboardProps>>> = {
  [ThingCategoryId.generator]: lazy(() =>
    import("./GeneratorAssetDashboard").then((module) => ({ default: module.GeneratorAssetDashboard })),
  ),
  [ThingCategoryId.flowMeter]: lazy(() =>
    import("@/environment").then((module) => ({ default: module.FlowMeterDashboard })),
  ),
};

interface State {
  /** Absent while it is asked for. */
  totalData?: ThingsListResponse;
  failure?: Failure;
  categories: AssetCategory[];
  selectedCat?: number;
  pageBtn: string;
}

/** A customer's assets, one kind at a time: each kind has its own dashboard. */
export class GenericAssetDashboard extends Component<PageProps, State> {
  override state: State = { categories: [], pageBtn: "insights" };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getThingsList();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  getThingsList = async () => {
    const isCurrent = this.requests.claim("things");
    const { client_id, application_id, vendor_id } = this.props;
    this.setState({ totalData: undefined, failure: undefined });
    const outcome = await outcomeOf(getClientThingsList({ client_id, application_id }));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome });

    const totalData = filterDgInIotThingsByProps(outcome.reply, this.props);
    const { isAtHome } = viewerOf(this.props);
    const categories = assetCategoriesOf(totalData.things ?? [], vendor_id, isAtHome).filter(
      ({ id }) => dashboards[id],
    );
    this.setState(({ selectedCat }) => ({
      totalData,
      categories,
      selectedCat: (categories.find(({ id }) => id === selectedCat) ?? categories[0])?.id,
    }));
  };

  /** The list is asked for anew: its latest values are as old as the dashboard shown before. */
  applyFilterSelect = (selectedCat: number) => this.setState({ selectedCat }, this.getThingsList);

  pageBtnClick = (pageBtn: string) => this.setState({ pageBtn });

  private renderHeader() {
    const { categories, selectedCat, pageBtn } = this.state;
    const buttons = categories.find(({ id }) => id === selectedCat)?.buttons ?? [];
    if (categories.length < 2 && buttons.length === 0) return null;
    return (
      <header className="asset-dashboard-head">
        {categories.length > 1 && (
          <AntSelect
            aria-label="Kind of assets"
            value={selectedCat}
            onChange={this.applyFilterSelect}
            options={categories.map(({ id, name, icon }) => ({
              value: id,
              label: (
                <span className="thing-cat-filter-div">
                  {icon && <img src={icon} alt="" />}
                  {name}
                </span>
              ),
            }))}
          />
        )}
        {buttons.map(({ key, name }) => (
          <AntButton
            key={key}
            type={key === pageBtn ? "primary" : "default"}
            onClick={() => this.pageBtnClick(key)}
          >
            {name}
          </AntButton>
        ))}
      </header>
    );
  }

  private renderDashboard() {
    const { totalData, failure, selectedCat, pageBtn } = this.state;
    if (failure) return <LoadFailure failure={failure} onRetry={this.getThingsList} />;
    if (!totalData) return <Loading show_logo={this.props.loading_logo} />;
    const Dashboard = selectedCat === undefined ? undefined : dashboards[selectedCat];
    if (!Dashboard) return <NoDataComponent height="85vh" text="No Asset Dashboard found" />;
    const things = totalData.things?.filter(({ category }) => Number(category) === selectedCat) ?? [];
    return (
      <Suspense fallback={<Loading show_logo={this.props.loading_logo} />}>
        <Dashboard
          {...this.props}
          totalData={{ ...totalData, things }}
          filteredThingsByCat={things}
          selectedCat={selectedCat!}
          pageBtn={pageBtn}
        />
      </Suspense>
    );
  }

  override render() {
    return (
      <div id="asset_dashboard">
        {this.renderHeader()}
        {this.renderDashboard()}
      </div>
    );
  }
}
