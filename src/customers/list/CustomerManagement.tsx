import { Component, createRef } from "react";
import { isEqual, omit, pick } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { readQuery, writeQuery } from "@/data/page-paths";
import { keepEqual, remember } from "@/data/remember";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { isPhone } from "@/data/screen";
import { AccessDenied } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { filterBarOf } from "@/kit/filters/named";
import type { AddWay } from "@/kit/lists/AddControl";
import { ListPage } from "@/kit/lists/ListPage";
import { showTitle } from "@/kit/text/page-title";
import { addPath, editPath, groupPath, type Place, placeOf, type Tab, tabOfBody, tabPath } from "../place";
import { customersViewerOf, type Viewer } from "../viewer";
import type { RowActions } from "./cells";
import { type Change, confirmChange } from "./changes";
import { CustomerList } from "./CustomerList";
import { CustomerSource, type Loaded, rowIn } from "./CustomerSource";
import { type Choice, filterQueryOf } from "./filters";
import { listViewOf } from "./list-view";
import { OpenPlace } from "./OpenPlace";
import { findsAny, type Row, searchedRows } from "./rows";
import "./customer-list.css";

interface State {
  loaded: Loaded;
  choice: Choice;
  search: string;
  editsFromList: boolean;
}

const scopes = [
  { value: "all", name: "All Customers" },
  { value: "partner", name: "Partners Only" },
];

/** The tabs in which what the list counts can be added or removed. */
const countedTabs: Tab[] = ["users", "things", "devices"];

const searchIn = ({ location }: PageProps) => readQuery(location.search)["search"] ?? "";

/** The customers of the platform or of a partner. The address lays one of them, or a form, over the list. */
export class CustomerManagement extends Component<PageProps, State> {
  override state: State = {
    loaded: { isLoading: true },
    choice: {
      option_name: "all",
      values: customersViewerOf(this.props).side === "owner" ? { account: "production" } : {},
    },
    search: searchIn(this.props),
    editsFromList: false,
  };
  private source!: CustomerSource;
  private restoreTitle?: () => void;
  private areCountsStale = false;
  private hasAdded = false;
  private readonly list = createRef<CustomerList>();
  private readonly sameViewer = keepEqual<Viewer>();
  private readonly view = remember(listViewOf);
  private readonly searched = remember(searchedRows);

  private get viewer() {
    return this.sameViewer(customersViewerOf(this.props));
  }

  override componentDidMount() {
    this.restoreTitle = showTitle("Customer Management - Kelvra IOT Platform");
    this.source = new CustomerSource(this.viewer, (loaded) => this.setState({ loaded }));
    this.source.renew();
    if (this.viewer.side === "owner") void this.source.getUsersData();
    this.leaveDetour();
  }

  override componentDidUpdate(before: PageProps, { loaded }: State) {
    const hasMoved = before.location.pathname !== this.props.location.pathname;
    if (hasMoved || loaded !== this.state.loaded) this.leaveDetour();
    if (hasMoved) this.onMoved(placeOf(before.location));
    // The menu's entry leads to the same page without a search. An open customer's tab may have one of its own.
    else if (placeOf(this.props.location).kind === "list" && searchIn(before) !== searchIn(this.props))
      this.setState({ search: searchIn(this.props) });
    if (loaded.listing !== this.state.loaded.listing) this.followAccountType();
  }

  override componentWillUnmount() {
    this.source.close();
    this.restoreTitle?.();
  }

  private onMoved(from: Place) {
    if (from.kind === "customer" && countedTabs.includes(tabOfBody[from.body])) this.areCountsStale = true;
    if (placeOf(this.props.location).kind !== "list") return;
    this.setState({ search: searchIn(this.props), editsFromList: false });
    // A load that is under way, as after a delete, brings them too.
    if (this.areCountsStale && !this.state.loaded.isLoading) this.reload();
    this.areCountsStale = false;
    // The search may hide the new customer.
    if (this.hasAdded) this.setSearch("");
    this.hasAdded = false;
  }

  private leaveDetour() {
    const { location, history } = this.props;
    const { loaded } = this.state;
    const place = placeOf(location);
    if (place.kind !== "detour") return;
    const { to } = place;
    if (!to) history.replace(this.viewer.root);
    // Some tabs stand below the customer's first application, which only the list tells.
    else if (loaded.whole)
      history.replace(tabPath(this.viewer.root, to.id, to.tab, rowIn(loaded, to.id)?.first_application));
  }

  /** The list behind an open customer is that of its account type. */
  private followAccountType() {
    const { loaded, choice } = this.state;
    const place = placeOf(this.props.location);
    const account = place.kind === "customer" && rowIn(loaded, place.id)?.customer.account_type;
    if (!account || !choice.values.account || loaded.listing?.query) return;
    this.setState({ choice: { ...choice, values: { ...choice.values, account } } });
  }

  /** The list begins with all customers. While they are on their way, only the partners among them can be chosen. */
  private queryOf(choice: Choice) {
    const { whole } = this.state.loaded;
    if (!whole && choice.option_name === "all") return undefined;
    return filterQueryOf(choice, whole?.rows ?? []);
  }

  private readonly reload = () => this.source.renew(this.queryOf(this.state.choice));

  private readonly lookAgain = () => this.source.lookAgain(this.queryOf(this.state.choice));

  /** After a customer was added, saved or deleted, the filters may hide it or name it. */
  private readonly fetchData = () => {
    this.hasAdded = placeOf(this.props.location).kind === "add";
    const values = pick(this.state.choice.values, ["account", "status", "type"]);
    this.setState({ choice: { option_name: "all", values } });
    this.source.renew();
  };

  private readonly choose = (change: Partial<Choice>) => {
    const choice = { ...this.state.choice, ...change };
    const query = this.queryOf(choice);
    if (!isEqual(query, this.queryOf(this.state.choice))) void this.source.retrieveData(query);
    this.setState({ choice });
  };

  private readonly setSearch = (search: string) => {
    const { location, history } = this.props;
    this.setState({ search });
    history.replace(location.pathname + writeQuery({ ...readQuery(history.location.search), search }));
  };

  private readonly clearAllSelect = () => {
    this.choose({ values: pick(this.state.choice.values, ["account"]) });
    this.setSearch("");
  };

  private readonly toggleOption = (name: unknown) =>
    this.choose({
      option_name: name === "partner" ? name : "all",
      values: omit(this.state.choice.values, ["vendor", "applications", "clients", "one"]),
    });

  private readonly close = () => this.props.history.returnTo(this.viewer.root);

  /** Whoever hasn't waited for the answer may be on another page by now, or editing a customer. */
  private onChanged(change: Change, { id }: Row) {
    if (!this.list.current) return tellLostAnswer();
    if (change === "delete") this.list.current.untick();
    const place = placeOf(this.props.location);
    const isGone = change === "delete" && place.kind === "customer" && place.id === id;
    if (place.kind === "customer" && !isGone) return this.lookAgain();
    if (isGone || (change === "deleteGroup" && place.kind === "group")) this.close();
    if (change === "delete") this.fetchData();
    else this.reload();
  }

  private readonly actions: RowActions = {
    open: (row, tab = "overview") => {
      const { root } = this.viewer;
      this.props.history.push(
        row.members ? groupPath(root, row.group_id) : tabPath(root, row.id, tab, row.first_application),
      );
    },
    edit: ({ id }) => {
      this.setState({ editsFromList: placeOf(this.props.location).kind === "list" });
      this.props.history.push(editPath(this.viewer.root, id));
    },
    change: (change, row) => confirmChange(change, row, () => this.onChanged(change, row)),
  };

  private addWays({ root, may, side, servesRiders }: Viewer): AddWay[] {
    const way = (label: string, isQuick: boolean) => ({
      label,
      allowed: may.add,
      run: () => this.props.history.push(addPath(root, isQuick)),
    });
    if (side !== "partner" || servesRiders) return [way("New Customer", false)];
    const quick = way("Quick Add", true);
    return isPhone() ? [quick, way("Detailed Addition", false)] : [way("New Customer", false), quick];
  }

  override render() {
    const { loaded, choice, search, editsFromList } = this.state;
    const { viewer } = this;
    const { listing, whole, failure, doubt, isLoading } = loaded;
    if (!listing && failure?.kind === "refused") {
      return (
        <div className="list-page">
          <AccessDenied message={failure.message} />
        </div>
      );
    }
    const { filters, rows, always } = this.view(loaded, choice, viewer, isPhone());
    const found = this.searched(rows, search, always);
    const scope = { tabs: scopes, value: choice.option_name, onChange: this.toggleOption };
    return (
      <>
        <ListPage
          id="kelvra_iot_platform_user_mgt"
          title={!isPhone() && "Customers"}
          tabs={viewer.side === "owner" && (!isPhone() || choice.option_name !== "all") ? scope : undefined}
          add={this.addWays(viewer)}
          filters={filterBarOf(filters, choice.values, (values) => this.choose({ values }))}
          areFiltersDisabled={isLoading}
          search={{ value: search, placeholder: "Search by Customer Name", onSearch: this.setSearch }}
          onClear={this.clearAllSelect}
          above={found.length > 0 && !findsAny(found, search) && <p>No customer matches.</p>}
          isLoaded={Boolean(listing)}
          failure={failure ?? doubt}
          onRetry={failure ? this.reload : this.lookAgain}
          onReturn={this.lookAgain}
          onLostAnswer={this.lookAgain}
          empty={whole?.rows.length === 0 && <NoDataComponent page_name="customer" />}
        >
          <CustomerList
            ref={this.list}
            rows={found}
            search={search}
            viewer={viewer}
            actions={this.actions}
            preferences={this.props.currentUserPreferences}
            isLoading={isLoading}
            restartOn={JSON.stringify([choice, search])}
            onMerged={viewer.may.merge ? this.reload : undefined}
          />
        </ListPage>
        <OpenPlace
          page={this.props}
          place={placeOf(this.props.location)}
          viewer={viewer}
          loaded={loaded}
          rows={rows}
          actions={this.actions}
          editsFromList={editsFromList}
          onSaved={this.fetchData}
          onRetry={this.reload}
          onClose={this.close}
        />
      </>
    );
  }
}
