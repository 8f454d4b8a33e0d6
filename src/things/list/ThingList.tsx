import { Component, lazy } from "react";
import { track } from "@/data/analytics";
import { viewerOf } from "@/data/access";
import { readQuery } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { RENEWAL } from "@/data/time";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { NewDay } from "@/kit/dates/NewDay";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { clearedValues, filterBarOf, keptRows } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import type { FormCache } from "../details/load";
import { ThingDetails } from "../details/ThingDetails";
import { ThingCard } from "./cells";
import { columnsOf, isStation, type RowActions } from "./columns";
import { filtersOf, reducedStatus, type ThingFilterValues } from "./filters";
import { loadListedThings, loadNames, type Names } from "./load";
import { mayListThings, type ListView, listViewOf, type ThingPageProps } from "./list-view";
import { rowsOf, searchedRows, type ThingListRow } from "./rows";
import { SyncWatch } from "./sync";
import "./list.css";

const ThingDebug = lazy(() =>
  import("../debug/ThingDebug").then((module) => ({ default: module.ThingDebug })),
);

const isAtDetails = ({ location }: ThingPageProps) => location.pathname.includes("/thing-details");

/** The details stay open to all: customer management leads to them, too. */
const isDenied = (page: ThingPageProps) => !mayListThings(page) && !isAtDetails(page);

/** The one that the address names, if the customer has it. */
function firstApplicationOf({ application_select_list: applications = [], match, location }: ThingPageProps) {
  const id = match.params["application_id"] ?? readQuery(location.search)["application_id"];
  const named = applications.find(({ value }) => String(value) === id);
  return (named ?? applications[0])?.value;
}

/** The list of the whole platform, which is too long to ask for it every few minutes. */
const holdsAll = (page: ThingPageProps) => viewerOf(page).side === "owner" && !page.is_application_filter;

interface Listing {
  things: Thing[];
  /** Of the data availability. */
  decimals: number;
}

interface State {
  values: ThingFilterValues;
  search: string;
  /** Inside customer management. */
  selected_app?: number | string;
  /** The first devices of the rows in sight. */
  device_ids: number[];
}

/** All things that the user manages. The address lays the details or the debug view of one over them. */
export class ThingList extends Component<ThingPageProps, State> {
  /** The owner's list was opened for one thing, and holds every account type. */
  private isOfLink = viewerOf(this.props).side === "owner" && Boolean(this.props.match.params["thing_id"]);
  override state: State = {
    // A thing that the address names may belong to an account of any type.
    values: viewerOf(this.props).side === "owner" && !this.isOfLink ? { account: "production" } : {},
    search: "",
    selected_app: firstApplicationOf(this.props),
    device_ids: [],
  };
  private isReloaded = false;
  private readonly forms: FormCache = new Map();
  private readonly sameView = keepEqual<ListView>();
  private readonly filters = remember(filtersOf);
  private readonly filtered = remember(keptRows<ThingListRow, keyof ThingFilterValues>);
  private readonly searched = remember(searchedRows);
  private readonly columns = remember(columnsOf);
  private readonly rows = remember((listing?: Listing, names?: Names) =>
    rowsOf(listing?.things ?? [], { ...names, decimals: listing?.decimals, owner: this.props }),
  );

  override componentDidUpdate() {
    // Whoever came for one thing goes on with the list that everybody begins with.
    if (this.isOfLink && !this.props.match.params["thing_id"]) {
      this.isOfLink = false;
      const { values } = this.state;
      if (!values.account) this.applyFilterSelect({ ...values, account: "production" });
    }
  }

  private get application() {
    return this.state.selected_app ?? this.props.application_id;
  }

  private readonly getThingsList = async (): Promise<Listing> => {
    const { account } = this.state.values;
    const decimals = this.isReloaded ? 2 : 0;
    const things = await loadListedThings(
      this.props,
      this.application,
      account ? String(account) : undefined,
    );
    return { things, decimals };
  };

  private readonly actions = remember((reload: () => void): RowActions => ({
    onChanged: () => {
      this.isReloaded = true;
      reload();
    },
  }));

  private readonly applyFilterSelect = (values: ThingFilterValues) => {
    this.isReloaded ||= values.account !== this.state.values.account;
    this.setState({ values: { ...values, status: reducedStatus(values.status) } });
  };

  private readonly follow = (rows: readonly ThingListRow[]) =>
    this.setState({ device_ids: rows.flatMap(({ devices }) => devices[0]?.id ?? []) });

  private readonly card = (row: ThingListRow) => <ThingCard row={row} view={listViewOf(this.props)} />;

  private addWays({ prefix: root, may, isEmbedded, customer_id }: ListView) {
    const { history, isServed } = this.props;
    const within = `customer-management/${customer_id}/applications/${this.state.selected_app ?? 0}/`;
    const prefix = isEmbedded ? root + within : root;
    const way = (label: string, path: string, event?: string) => ({
      label,
      path: prefix + path,
      allowed: may.add,
      run() {
        if (event) track(event, {});
        history.push(prefix + path);
      },
    });
    const one = way("Add Thing", "things/add", "Asset Add Link");
    const several = way(isEmbedded ? "Quick Add" : "Bulk Add", "things/quick-add");
    return (may.add && !isPhone() ? [one, several] : [one]).filter(({ path }) => isServed?.(path) !== false);
  }

  /** Inside customer management the address holds the application, too. */
  private listPath() {
    const { prefix, isEmbedded, customer_id } = listViewOf(this.props);
    const within = `customer-management/${customer_id}/applications/${this.state.selected_app}/things/list`;
    return prefix + (isEmbedded ? within : "things");
  }

  private readonly chooseApplication = (selected_app: number | string) => {
    this.isReloaded = true;
    // An application may lack the chosen type, and then wouldn't offer the filter that leaves it empty.
    this.setState(
      ({ values }) => ({ selected_app, values: { ...values, category: undefined } }),
      () => this.props.history.replace(this.listPath()),
    );
  };

  private head({ isEmbedded }: ListView) {
    const { application_select_list: applications = [] } = this.props;
    if (!isEmbedded || applications.length < 2) return undefined;
    return (
      <AntSelect
        className="thing-application"
        aria-label="Application"
        showSearch={searchByLabel}
        options={applications.map(({ value, name }) => ({ value, label: name }))}
        value={this.state.selected_app}
        onChange={this.chooseApplication}
      />
    );
  }

  private table(
    view: ListView,
    { isLoading, retry }: Answer<Listing>,
    rows: readonly ThingListRow[],
    found: readonly ThingListRow[],
  ) {
    const { values, search, device_ids } = this.state;
    const columns = this.columns(view, this.actions(retry), rows.some(isStation));
    const showsSync = view.side === "owner" && !view.isEmbedded && !isPhone();
    const table = (
      <PagedRows
        rows={found}
        columns={columns}
        card={this.card}
        loading={isLoading}
        emptyText={rows.length > 0 ? "No thing matches." : undefined}
        pageSizes={[20, 50, 100]}
        restartOn={JSON.stringify([values, search])}
        onRowsShown={showsSync ? this.follow : undefined}
      />
    );
    return showsSync ? <SyncWatch device_ids={device_ids}>{table}</SyncWatch> : table;
  }

  private list(
    view: ListView,
    answer: Answer<Listing>,
    names: Answer<Names>,
    things: Thing[] | undefined,
    rows: readonly ThingListRow[],
  ) {
    const { values, search } = this.state;
    const { failure, retry } = answer;
    const { customers, catalogue, failure: namesFailure } = names.data ?? {};
    const filters = this.filters(view, rows, customers, catalogue?.categories, values.account, values.vendor);
    const hasFilters = filters.length > 0;
    // A phone that is turned inside a customer loses the search box, and must not go on hiding things by it.
    const hasSearch = !view.isEmbedded || isPhone();
    const sought = hasSearch ? search : "";
    const onSearch = (search: string) => this.setState({ search });
    const onClear = () => this.setState({ values: clearedValues(filters, values), search: "" });
    // Who has chosen an account type without things must be able to choose another.
    const isEmpty = isPhone() && things?.length === 0 && view.side !== "owner";
    return (
      <ListPage
        id="thing_list"
        className="thing-list"
        title={!view.isEmbedded && !isPhone() && "Things"}
        head={this.head(view)}
        add={this.addWays(view)}
        filters={hasFilters ? filterBarOf(filters, values, this.applyFilterSelect) : undefined}
        search={hasSearch ? { value: search, placeholder: "Search Assets", onSearch } : undefined}
        onClear={hasFilters ? onClear : undefined}
        above={
          namesFailure && (
            <FailedNotice
              isLine
              message="The types or customers of the things could not be loaded."
              failure={namesFailure}
              onRetry={names.retry}
              onReturn={names.renew}
            />
          )
        }
        isLoaded={answer.hasCome && names.hasCome && (things !== undefined || failure?.kind !== "refused")}
        failure={failure}
        onRetry={retry}
        empty={isEmpty && <NoDataComponent page_name="thing" />}
      >
        {(things || !failure) &&
          this.table(view, answer, rows, this.searched(this.filtered(rows, filters, values), sought))}
      </ListPage>
    );
  }

  private debug(row?: ThingListRow) {
    const closeDebug = () => this.props.history.returnTo(this.listPath());
    return (
      <LazyDrawer name="The debug view" onClose={closeDebug}>
        <ThingDebug
          page={this.props}
          thingDetails={row && { ...row, thing_id: row.id }}
          closeDebug={closeDebug}
        />
      </LazyDrawer>
    );
  }

  private renderPage(answer: Answer<Listing>, names: Answer<Names>) {
    const { location, match } = this.props;
    // Nobody may take the things of one account type or application for those of another.
    const isAwaited = answer.isFormer || names.isFormer || !names.hasCome;
    const listing = isAwaited ? undefined : answer.data;
    const view = this.sameView(listViewOf(this.props, this.state.selected_app));
    const rows = this.rows(listing, names.data);
    const thing_id = Number(match.params["thing_id"]);
    const named = thing_id ? rows.find(({ id }) => id === thing_id) : undefined;
    const showsDebug = location.pathname.includes("/debug");
    const awaitsList = !listing && !answer.failure;
    const showsDetails = Boolean(listing) && isAtDetails(this.props);
    return (
      <>
        {holdsAll(this.props) && <NewDay onBegin={answer.renew} onHour={answer.renew} />}
        {showsDetails && (
          <ThingDetails {...this.props} row={named} categoryData={names.data?.catalogue} forms={this.forms} />
        )}
        {/* Only hidden, so that its page and its order are still there afterwards. */}
        <div hidden={showsDetails}>{this.list(view, answer, names, listing?.things, rows)}</div>
        {showsDebug && (named || (thing_id > 0 && awaitsList)) && this.debug(named)}
      </>
    );
  }

  override render() {
    if (isDenied(this.props)) return <AccessDenied />;
    const { application } = this;
    return (
      <Asking
        question={[application, this.state.values.account]}
        keepsAnswer
        every={holdsAll(this.props) ? undefined : RENEWAL}
        ask={this.getThingsList}
        onAnswer={this.props.noteThings}
      >
        {(things) => (
          <Asking question={application} keepsAnswer ask={() => loadNames(this.props, application)}>
            {(names) => this.renderPage(things, names)}
          </Asking>
        )}
      </Asking>
    );
  }
}
