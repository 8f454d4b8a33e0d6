import { Component } from "react";
import { viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { matches } from "@/data/searching";
import { RENEWAL } from "@/data/time";
import type { DevicePageProps } from "@/devices";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { filterBarOf, type FilterValues, keptRows } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { showTitle } from "@/kit/text/page-title";
import { availabilityFilter, RentalAssetThingDebug, thingDebugPath } from "@/things";
import { type AssetActions, AssetCard, columnsOf } from "./columns";
import { loadNames, loadRentalThings } from "./load";
import { assetRowsOf, type RentalAssetRow } from "./rows";
import "./assets.css";

type Names = Awaited<ReturnType<typeof loadNames>>;

interface State {
  status: string;
  values: FilterValues<"availability">;
  search: string;
}

const statuses = [
  { value: "all", name: "All Assets" },
  { value: "on_rent", name: "On Rent" },
  { value: "off_rent", name: "Off Rent" },
];
const filters = [availabilityFilter];

const mayList = (page: DevicePageProps) =>
  viewerOf(page).side === "owner" || page.enabled_features.includes("ThingsRental:ThingsRental");

/** The things that a vendor rents out. The address lays the debug view of one over them. */
export class AssetList extends Component<DevicePageProps, State> {
  override state: State = { status: "all", values: {}, search: "" };
  private restoreTitle?: () => void;
  private readonly rows = remember((things?: Thing[], names?: Names) =>
    assetRowsOf(things ?? [], { ...names, owner: this.props }),
  );

  override componentDidMount() {
    this.restoreTitle = showTitle("Asset Management");
  }

  override componentWillUnmount() {
    this.restoreTitle?.();
  }

  /** Ends in "rental-assets". */
  private get base() {
    const { is_application_filter, customer_id, match, application_select_list } = this.props;
    const application = match.params["application_id"] ?? application_select_list?.[0]?.value;
    const within = is_application_filter
      ? `customer-management/${customer_id}/applications/${application}/`
      : "";
    return getPagePath(this.props, `${within}rental-assets`);
  }

  private readonly configurePath = ({ id, customer_id, application_id }: RentalAssetRow) => {
    const owner = this.props.is_application_filter ? "customer-management" : "customers";
    const thing = `${customer_id}/applications/${application_id}/rental-assets/${id}`;
    return getPagePath(this.props, `${owner}/${thing}/configuration/general`);
  };

  private readonly actions = (reload: () => void): AssetActions => ({
    onStatusChanged: this.props.getViewAccess(["ThingManagement:Delete"]) ? reload : undefined,
    configurePath: this.props.getViewAccess(["ThingManagement:Edit"]) ? this.configurePath : undefined,
    debugPath: (row) => thingDebugPath(this.props, row.id, row.devices[0]?.id, true),
  });
  private readonly looks = remember((reload: () => void) => {
    const actions = this.actions(reload);
    const card = (row: RentalAssetRow) => <AssetCard row={row} actions={actions} />;
    return { columns: columnsOf(actions), card };
  });

  private readonly addNewThing = () => this.props.history.push(`${this.base}/add`);
  private readonly closeDebug = () =>
    this.props.history.returnTo(this.props.is_application_filter ? `${this.base}/list` : this.base);

  private getFilteredData(rows: readonly RentalAssetRow[]) {
    const { status, values, search } = this.state;
    return keptRows<RentalAssetRow, "availability">(rows, filters, values).filter(
      (row) => (status === "all" || row.rental_status === status) && matches(row.thing_name, search),
    );
  }

  private renderPage({ data: things, failure, isLoading, retry }: Answer<Thing[]>, names: Answer<Names>) {
    const page = this.props;
    const { status, values, search } = this.state;
    const rows = this.rows(things, names.data);
    const debugged =
      page.location.pathname.includes("/debug") &&
      rows.find(({ id }) => id === Number(page.match.params["thing_id"]));
    const mayAdd = page.getViewAccess(["ThingManagement:Add"]) && !debugged;
    return (
      <>
        <ListPage
          id="thing_list"
          className="rental-assets"
          title={!isPhone() && !page.is_application_filter && "Rental Things"}
          tabs={
            rows.length > 0
              ? { tabs: statuses, value: status, onChange: (chosen) => this.setState({ status: chosen }) }
              : undefined
          }
          add={mayAdd ? [{ label: "Add Thing", run: this.addNewThing }] : []}
          filters={filterBarOf(filters, values, (chosen) => this.setState({ values: chosen }))}
          search={{
            value: search,
            placeholder: "Search by Rental Thing Name",
            onSearch: (text) => this.setState({ search: text }),
          }}
          above={
            names.failure && (
              <FailedNotice
                isLine
                message="The types or customers of the things could not be loaded."
                failure={names.failure}
                onRetry={names.retry}
              />
            )
          }
          isLoaded={Boolean(things)}
          failure={failure}
          onRetry={retry}
          empty={rows.length === 0 && <NoDataComponent page_name="thing" />}
        >
          <PagedRows
            rows={this.getFilteredData(rows)}
            {...this.looks(retry)}
            loading={isLoading}
            pageSizes={[20, 50, 100]}
            restartOn={JSON.stringify([status, values, search])}
          />
        </ListPage>
        {debugged && (
          <LazyDrawer name="The debug view" onClose={this.closeDebug}>
            <RentalAssetThingDebug
              page={page}
              is_rental_asset
              thingDetails={{ ...debugged, thing_id: debugged.id }}
              closeDebug={this.closeDebug}
            />
          </LazyDrawer>
        )}
      </>
    );
  }

  override render() {
    if (!mayList(this.props)) return <AccessDenied />;
    return (
      <Asking every={RENEWAL} ask={() => loadRentalThings(this.props)}>
        {(things) => (
          <Asking ask={() => loadNames(this.props)}>{(names) => this.renderPage(things, names)}</Asking>
        )}
      </Asking>
    );
  }
}
