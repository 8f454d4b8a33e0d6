import { Component } from "react";
import { pick } from "es-toolkit";
import { viewerOf } from "@/data/access";
import { getPagePath, readQuery, writeQuery } from "@/data/page-paths";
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
import { filterBarOf, keptRows } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { showTitle } from "@/kit/text/page-title";
import { availabilityFilter, RentalAssetThingDebug, thingDebugPath } from "@/things";
import { type AssetActions, AssetCard, columnsOf } from "./columns";
import { loadNames, loadRentalThings } from "./load";
import { assetRowsOf, type RentalAssetRow } from "./rows";
import "./assets.css";

type Names = Awaited<ReturnType<typeof loadNames>>;

const keys = ["rental_status", "availability", "asset_search", "page", "page_size"] as const;

/** As the address holds it: who comes back from a thing finds the list as it was. */
type Choice = Partial<Record<(typeof keys)[number], string>>;

const ALL = "all";
const statuses = [
  { value: ALL, name: "All Assets" },
  { value: "on_rent", name: "On Rent" },
  { value: "off_rent", name: "Off Rent" },
];
const filters = [availabilityFilter];

const mayList = (page: DevicePageProps) =>
  viewerOf(page).side === "owner" || page.enabled_features.includes("ThingsRental:ThingsRental");

/** The things that a vendor rents out. The address lays the debug view of one over them. */
export class AssetList extends Component<DevicePageProps, { choice: Choice }> {
  override state = { choice: pick(readQuery(this.props.location.search), keys) };
  private restoreTitle?: () => void;
  private readonly rows = remember((things?: Thing[], names?: Names) =>
    assetRowsOf(things ?? [], { ...names, owner: this.props }),
  );

  override componentDidMount() {
    this.restoreTitle = showTitle("Asset Management");
  }

  override componentDidUpdate({ location: { pathname, search } }: DevicePageProps) {
    const { location } = this.props;
    // The menu's entry leads to the list without a choice.
    if (pathname === location.pathname && search && !location.search) this.setState({ choice: {} });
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

  private readonly choose = (change: Choice) => {
    const { history, location } = this.props;
    const changes = { page: undefined, ...change };
    this.setState(({ choice }) => ({ choice: { ...choice, ...changes } }));
    history.replace(location.pathname + writeQuery({ ...readQuery(history.location.search), ...changes }));
  };

  private getFilteredData(rows: readonly RentalAssetRow[]) {
    const { choice } = this.state;
    const { rental_status = ALL, asset_search = "" } = choice;
    return keptRows<RentalAssetRow, "availability">(rows, filters, choice).filter(
      (row) =>
        (rental_status === ALL || row.rental_status === rental_status) &&
        matches(row.thing_name, asset_search),
    );
  }

  private renderPage({ data: things, failure, isLoading, retry }: Answer<Thing[]>, names: Answer<Names>) {
    const page = this.props;
    const {
      rental_status = ALL,
      availability,
      asset_search = "",
      page: turned,
      page_size,
    } = this.state.choice;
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
              ? {
                  tabs: statuses,
                  value: rental_status,
                  onChange: (chosen) => this.choose({ rental_status: chosen }),
                }
              : undefined
          }
          add={mayAdd ? [{ label: "Add Thing", run: this.addNewThing }] : []}
          filters={filterBarOf(filters, { availability }, (chosen) => this.choose(chosen as Choice))}
          search={{
            value: asset_search,
            placeholder: "Search by Rental Thing Name",
            onSearch: (text) => this.choose({ asset_search: text }),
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
            page={Number(turned) || 1}
            pageSize={Number(page_size) || undefined}
            pageSizes={[20, 50, 100]}
            restartOn={JSON.stringify([rental_status, availability, asset_search])}
            onTurn={(page, size) => this.choose({ page: String(page), page_size: String(size) })}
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
      <Asking
        every={RENEWAL}
        ask={() => loadRentalThings(this.props)}
        onAnswer={(things) => this.props.noteThings?.({ things })}
      >
        {(things) => (
          <Asking ask={() => loadNames(this.props)}>{(names) => this.renderPage(things, names)}</Asking>
        )}
      </Asking>
    );
  }
}
