import { Component } from "react";
import { onlyOf } from "@/data/only";
import { readQuery, writeQuery } from "@/data/page-paths";
import type { Named, Territory } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { foundAmong } from "@/data/requests/found";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSelect } from "@/kit/controls/AntSelect";
import { NewWindowLink } from "@/kit/controls/NewWindowLink";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { AccessDenied } from "@/kit/feedback/Asked";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { loadUsers, offeredApplications, type Directory } from "../directory";
import { AddEditUserDrawer } from "../drawer/AddEditUserDrawer";
import { scopeOf } from "../drawer/scope";
import {
  pathOf,
  territoryPathOf,
  type AppChoice,
  type Opened,
  type Place,
  type UsersPageProps,
} from "../place";
import { isActionEnabled, userRightsOf, validateTerritoryAccess, type UserRights } from "../rights";
import { RoleManagement } from "../roles/RoleManagement";
import { askChange } from "./ask-change";
import { cardOf, columnsOf } from "./columns";
import type { ListView } from "./list-view";
import { filterTableData, getFilteredTableData, type UserRow } from "./rows";
import { UserDetailsView } from "./UserDetailsView";
import "../users.css";

interface Props {
  page: UsersPageProps;
  place: Place;
  client_id: number;
  directory: Answer<Directory>;
  things: Answer<Named[]>;
  territories: Answer<Territory[]>;
}

interface State {
  search_value: string;
}

const theList: Opened = { section: "users", action: "list" };

/** The territory page is made for a desk. */
const TERRITORY_WIDTH = 1080;

const isForm = ({ section, action }: Opened) =>
  section === "users" && (action === "add" || action === "edit");

const searchIn = ({ page }: Props) => readQuery(page.location.search)["user_search"] ?? "";

/** The list of users. The address lays one user, the user's form or the roles over it. */
export class UsersScreen extends Component<Props, State> {
  override state: State = { search_value: searchIn(this.props) };
  private isShown = false;
  private readonly rows = remember(filterTableData);
  private readonly found = remember(getFilteredTableData);
  private readonly columns = remember(columnsOf);
  private readonly sameRights = keepEqual<UserRights>();
  private readonly view = remember((directory: Directory, rights: UserRights, things?: Named[]): ListView => {
    const { place, client_id } = this.props;
    return { setting: place.setting, client_id, directory, rights, things, run: this.run };
  });

  override componentDidMount() {
    this.isShown = true;
  }

  override componentDidUpdate(before: Props) {
    // The menu's entry leads to the same page without a search.
    if (searchIn(before) !== searchIn(this.props)) this.setState({ search_value: searchIn(this.props) });
    // What the form offers may have been added since, also in another window.
    if (isForm(this.props.place.opened) && !isForm(before.place.opened)) {
      this.props.things.retry();
      this.props.territories.retry();
    }
  }

  override componentWillUnmount() {
    this.isShown = false;
  }

  /** The application whose users are listed. */
  private application(): AppChoice {
    const { page, place, directory } = this.props;
    if (place.setting !== "customer") return Number(page.application_id);
    const offered = directory.data ? offeredApplications(directory.data) : [];
    const only = place.application === "all" ? onlyOf(offered) : undefined;
    return only?.id ?? place.application;
  }

  /** Within the application that the address names: another one for the only application would be one more step back. */
  private addressOf(opened: Opened, application = this.props.place.application) {
    const { page, place } = this.props;
    return pathOf(place, application, opened) + page.history.location.search;
  }

  private readonly open = (opened: Opened, application?: AppChoice) =>
    this.props.page.history.push(this.addressOf(opened, application));
  private readonly returnTo = (opened: Opened) => this.props.page.history.returnTo(this.addressOf(opened));
  private readonly showList = () => this.returnTo(theList);

  private readonly run: ListView["run"] = (action, row) => {
    if (action === "view" || action === "edit") return this.open({ section: "users", action, id: row.id });
    const { client_id, directory } = this.props;
    const of = { client_id, application: this.application(), applications: directory.data?.allApplications };
    askChange({ ...of, change: action, row }, () => {
      // Whoever hasn't waited for the answer may be on another page by now, or editing another user.
      if (!this.isShown) return tellLostAnswer();
      const { opened } = this.props.place;
      const isOpen = opened.section === "users" && "id" in opened && opened.id === row.id;
      if (action === "delete" && isOpen) this.showList();
      this.fetchUserData();
    });
  };

  private readonly searchBoxFilter = (search_value: string) => {
    const { history, location } = this.props.page;
    this.setState({ search_value });
    history.replace(
      location.pathname + writeQuery({ ...readQuery(history.location.search), user_search: search_value }),
    );
  };

  private readonly fetchUserData = () => {
    this.props.directory.retry();
    this.props.page.onChanged?.();
  };

  private head(directory?: Directory) {
    const { page, place } = this.props;
    const applications = place.setting === "customer" && directory ? offeredApplications(directory) : [];
    const offersTerritories =
      place.setting !== "application" &&
      window.innerWidth >= TERRITORY_WIDTH &&
      validateTerritoryAccess(page, place);
    return (
      <>
        {applications.length > 1 && (
          <AntSelect
            className="users-application"
            aria-label="Application"
            showSearch={searchByLabel}
            options={[{ value: "all", label: "All" }, ...applications.map(asOption)]}
            value={this.application()}
            onChange={(application: AppChoice) => this.open(theList, application)}
          />
        )}
        {directory && !isPhone() && (
          <div className="users-ways">
            {offersTerritories && this.territoryControl()}
            <AntButton onClick={() => this.open({ section: "roles", action: "list" })}>Roles</AntButton>
          </div>
        )}
      </>
    );
  }

  private territoryControl() {
    const { page, place } = this.props;
    const path = territoryPathOf(place);
    if (place.setting !== "customer")
      return <AntButton onClick={() => page.history.push(path)}>Territory</AntButton>;
    return (
      <NewWindowLink className="users-territory-link" to={path}>
        Territory
      </NewWindowLink>
    );
  }

  private list(rights: UserRights, rows: readonly UserRow[], view?: ListView) {
    const { directory, things } = this.props;
    const { search_value } = this.state;
    return (
      <ListPage
        title={this.props.place.setting !== "customer" && !isPhone() && "Users"}
        head={this.head(directory.data)}
        add={[
          {
            label: "Add User",
            allowed: rights.add,
            run: () => this.open({ section: "users", action: "add" }),
          },
        ]}
        search={{
          value: search_value,
          placeholder: "Search Users by Name or Email or Mobile",
          onSearch: this.searchBoxFilter,
        }}
        above={
          things.hasFailed &&
          !isPhone() && (
            <FailedNotice
              isLine
              message="The names of the things could not be loaded."
              failure={things.failure}
              onRetry={things.retry}
            />
          )
        }
        isLoaded={directory.hasCome}
        failure={directory.failure}
        onRetry={directory.retry}
        empty={
          rows.length === 0 && isPhone() && <NoDataComponent page_name="customer" text="No user added!" />
        }
      >
        {view && (
          <PagedRows
            rows={this.found(rows, search_value)}
            columns={this.columns(view)}
            card={cardOf(view)}
            emptyText={rows.length === 0 ? "No user added!" : "No user matches this search."}
            restartOn={`${this.application()} ${search_value}`}
          />
        )}
      </ListPage>
    );
  }

  /** A user as stored now, and as the list would show it. */
  private async loadRow({ id }: UserRow, { clock }: Directory) {
    const { page, place, client_id } = this.props;
    const users = await loadUsers(page, place, client_id);
    const rows = filterTableData({ users, clock }, this.application());
    return foundAmong(rows, (row) => row.id === id, "This user");
  }

  /** What the address opens; `notice` says why it doesn't. */
  private overlay(view: ListView, rows: readonly UserRow[]) {
    const { page, place, client_id, things, territories } = this.props;
    const { opened } = place;
    const { directory, rights } = view;
    if (opened.section === "roles") {
      const roles = { page, client_id, directory, opened, onChanged: this.fetchUserData };
      const ways = { open: this.open, returnTo: this.returnTo };
      return { shown: <RoleManagement {...roles} {...ways} application={this.application()} /> };
    }
    if (opened.action === "list") return {};
    const row = "id" in opened ? rows.find(({ id }) => id === opened.id) : undefined;
    if ("id" in opened && !row)
      return { notice: <FailedNotice isLine message="This user could not be found." /> };
    if (row && opened.action === "view") {
      const details = (
        <UserDetailsView {...{ row, view }} territories={territories.data} goBackToList={this.showList} />
      );
      return { shown: details, hidesList: isPhone() };
    }
    if (!(row ? isActionEnabled(rights, "edit", row.role_details) : rights.add))
      return { notice: <AccessDenied /> };
    const scope = scopeOf(page, place, client_id, directory);
    const ask = row && (() => this.loadRow(row, directory));
    const form = { scope, ask, things, territories, onChanged: this.fetchUserData, onClose: this.showList };
    return { shown: <AddEditUserDrawer key={row?.id} {...form} /> };
  }

  override render() {
    const { page, place, directory, things } = this.props;
    const { data } = directory;
    const rights = this.sameRights(userRightsOf(page, place));
    const view = data && this.view(data, rights, things.data);
    const rows = data ? this.rows(data, this.application(), page.user_preferences.time_format) : [];
    const { shown, notice, hidesList } = view ? this.overlay(view, rows) : {};
    return (
      <div id="user_management" className={`users-page is-${place.setting}`}>
        {notice && <div className="users-notice">{notice}</div>}
        {/* Only hidden, so that its page is still there afterwards. */}
        <div hidden={hidesList}>{this.list(rights, rows, view)}</div>
        {shown}
      </div>
    );
  }
}
