import { Component } from "react";
import { viewerOf } from "@/data/access";
import { getPagePath, readQuery } from "@/data/page-paths";
import type { Device } from "@/data/records";
import { keepEqual } from "@/data/remember";
import { foundAmong } from "@/data/requests/found";
import { isPhone } from "@/data/screen";
import { CatchUp } from "@/data/socket";
import { LIST_RENEWAL } from "@/data/time";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { presentSearch } from "@/kit/filters/address";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { isSet } from "@/kit/filters/items";
import { clearedValues, filterBarOf } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { DeviceLink } from "../shared/DeviceLink";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { isSameDevice } from "../shared/sync";
import { addWays, type Dialog, type ListActions, selectionActions } from "./actions";
import { type Derived, listDeriver } from "./derive";
import { DeviceAddEditDrawer } from "./DeviceAddEditDrawer";
import { DeviceDialog } from "./DeviceDialog";
import { DeviceRows } from "./DeviceRows";
import { type DeviceFilterValues, readAddress, writeAddress } from "./filters";
import { type ListView, listViewOf } from "./list-view";
import { type Choice, type Clientele, type ListedDevices, loadClientele, loadDevices } from "./load";
import { type DeviceRow, withChange, withDevice } from "./rows";
import "./lists.css";

interface Props {
  page: DevicePageProps;
  assignment: Assignment;
}

interface ListProps extends Props {
  choice: Choice;
  /** Asks for another list. */
  onChoice(choice: Choice): void;
  stock: Answer<ListedDevices>;
  clientele: Answer<Clientele>;
}

interface State {
  /** Those of the address lie over them. */
  values: DeviceFilterValues;
  search: string;
  /** The newest address that came from here. */
  written?: string;
  ticked: number[];
  onlySelected: boolean;
  dialog?: Dialog;
}

const sideClasses = {
  owner: "kelvra-x-device-management",
  partner: "iot-platform-device-management",
  customer: "application-device-management",
};

const searchOf = (query: string) => readQuery(query)["search"] ?? "";

function firstApplication({ application_select_list: list = [], match }: DevicePageProps) {
  return (list.find(({ value }) => String(value) === match.params["application_id"]) ?? list[0])?.value;
}

class Devices extends Component<ListProps, State> {
  override state: State = {
    values: { account: this.props.choice.account_type },
    search: searchOf(this.props.page.location.search),
    ticked: [],
    onlySelected: false,
  };
  private link!: DeviceLink;
  private wasConnected = false;
  private readonly missed = new CatchUp();
  private readonly sameView = keepEqual<ListView>();
  private readonly deriver = listDeriver();

  override componentDidMount() {
    const { page } = this.props;
    if (/\/devices\/?$/.test(page.location.pathname))
      page.history.name(this.listPath() + page.location.search);
    this.link = new DeviceLink({ handshake: "dashboard", onReady: this.catchUp });
    this.link.on("update_location_details_in_dashboard", (change) => {
      if (change) this.change((devices) => withChange(devices, change));
    });
    this.link.on("new_station_added_successfully", (device) => {
      if (device) this.change((devices) => withDevice(devices, device));
    });
  }

  override componentDidUpdate({ page: before }: ListProps) {
    const { page, assignment } = this.props;
    // The address as it is now: the one of the props lags behind quick typing.
    const search =
      page.location.search === before.location.search ? undefined : searchOf(page.history.location.search);
    if (search !== undefined && search !== this.state.search) this.setState({ search });
    if (assignment === "unassigned" && this.state.ticked.length > 0 && this.derive().found.length === 0)
      this.select([]);
  }

  override componentWillUnmount() {
    this.missed.stop();
    this.link.close();
  }

  /** What changed while the connection was lost is not told again. */
  private readonly catchUp = () => {
    this.missed.stop();
    if (this.wasConnected) void this.missed.ask(this.props.stock.renew, true);
    this.wasConnected = true;
  };

  private change(change: (devices: readonly Device[]) => readonly Device[]) {
    this.props.stock.change((stock) => {
      const devices = change(stock.devices);
      return devices === stock.devices ? stock : { ...stock, devices };
    });
  }

  private readonly reload = () => void this.props.stock.retry();

  /** Nobody may take the devices of one account type or application for those of another. */
  private get devices() {
    const { data, isFormer } = this.props.stock;
    return isFormer ? undefined : data?.devices;
  }

  private view() {
    return this.sameView(listViewOf(this.props.page, this.props.assignment, this.props.choice.application));
  }

  private get isClienteleAwaited() {
    const { hasCome, failure } = this.props.clientele;
    return !hasCome && !failure;
  }

  private derive(): Derived {
    const { values, search, written, ticked } = this.state;
    const stock = {
      devices: this.devices,
      catalogue: this.props.stock.data?.catalogue,
      clientele: this.props.clientele.data,
      isClienteleAwaited: this.isClienteleAwaited,
    };
    const query = presentSearch(this.props.page, written);
    const chosen = { ...values, ...readAddress(query, this.props.assignment) };
    return this.deriver(stock, this.view(), chosen, search, ticked);
  }

  private showsOnlySelected({ selected }: Derived) {
    return this.state.onlySelected && selected.length > 0;
  }

  private shown(derived: Derived) {
    return this.showsOnlySelected(derived) ? derived.selected : derived.found;
  }

  private listPath() {
    const { devicesPath, isEmbedded } = this.view();
    return isEmbedded ? `${devicesPath}/list` : devicesPath;
  }

  /** Typing leaves no trail for Back; a choice that the address holds does. */
  private choose(values: DeviceFilterValues, search: string) {
    const { page, assignment, choice, onChoice } = this.props;
    const query = writeAddress(values, search, assignment);
    const isTyped = search !== this.state.search;
    this.setState({ values, search });
    onChoice({ ...choice, account_type: values.account });
    if (query === page.history.location.search) return;
    page.history[isTyped ? "replace" : "push"](this.listPath() + query);
    this.setState({ written: page.history.location.search });
  }

  private readonly select = (ticked: number[]) =>
    this.setState(({ onlySelected }) => ({ ticked, onlySelected: onlySelected && ticked.length > 0 }));

  private readonly follow = (rows: readonly DeviceRow[]) => this.link.follow(rows.map(({ id }) => id));

  private readonly list: ListActions = {
    client_id: this.props.page.client_id,
    shown: () => this.shown(this.derive()),
    open: (kind, rows = []) => {
      // The customer may have been added since. Asking again for those who are on their way would only delay them.
      if (kind === "assign" && this.props.clientele.hasCome) void this.props.clientele.renew();
      this.setState({ dialog: { kind, ids: rows.map(({ id }) => id) } });
    },
    edit: ({ id }) =>
      this.props.page.history.push(`${this.listPath()}/${id}/edit${this.props.page.location.search}`),
    ask: async ({ id }) => {
      const { devices } = await loadDevices(this.props.page, this.props.assignment, this.props.choice);
      return foundAmong(devices, (device) => isSameDevice(device.id, id), "This device");
    },
    onChanged: this.reload,
    onGone: (ids) => {
      this.change((devices) => devices.filter(({ id }) => !ids.includes(id)));
      this.select([]);
      this.reload();
    },
  };

  private tabs({ assignment, side, isEmbedded }: ListView) {
    const { page } = this.props;
    if (!isPhone() && (isEmbedded || (side === "customer" && assignment === "assigned"))) return undefined;
    const tabs = [
      { value: "assigned", name: isPhone() ? "Assigned Devices" : "Assigned" },
      { value: "unassigned", name: isPhone() ? "Unassigned Devices" : "Unassigned" },
    ];
    return {
      tabs,
      value: assignment,
      onChange: (tab: string) => page.history.push(getPagePath(page, `devices/${tab}`)),
    };
  }

  /** The address follows, for whoever reloads the page or passes it on. */
  private readonly chooseApplication = (application: number | string) => {
    const { page, assignment, choice, onChoice } = this.props;
    onChoice({ ...choice, application });
    const { devicesPath } = listViewOf(page, assignment, application);
    page.history.replace(`${devicesPath}/list${page.history.location.search}`);
  };

  private head(view: ListView) {
    const { application_select_list: applications = [] } = this.props.page;
    if (!view.isEmbedded || applications.length < 2) return undefined;
    return (
      <AntSelect
        className="device-application"
        aria-label="Application"
        showSearch={searchByLabel}
        options={applications.map(({ value, name }) => ({ value, label: name }))}
        value={this.props.choice.application}
        onChange={this.chooseApplication}
      />
    );
  }

  /** A customer who has no customers of its own misses nothing when they are refused. */
  private above({ view, filters, values }: Derived) {
    const { clientele } = this.props;
    const { search } = this.state;
    const ofLink = filters.ofLink.filter(({ name, item }) => item.optionData && isSet(values[name]));
    return (
      <>
        {clientele.hasFailed && view.side !== "customer" && (
          <FailedNotice
            isLine
            message="The customers could not be loaded."
            failure={clientele.failure}
            onRetry={clientele.retry}
          />
        )}
        {ofLink.length > 0 && (
          <FilterSelectWithSearch {...filterBarOf(ofLink, values, (values) => this.choose(values, search))} />
        )}
      </>
    );
  }

  private editor({ view, rows, catalogue }: Derived) {
    const { location, match, history, client_id } = this.props.page;
    if (!location.pathname.endsWith("/edit")) return null;
    if (!view.may.change) return <FailedNotice isLine message="You are not authorised to edit devices." />;
    const device = rows.find(({ id }) => isSameDevice(id, match.params["device_id"]));
    if (!device)
      return <FailedNotice isLine message="The device to edit is not among the unassigned devices." />;
    return (
      <DeviceAddEditDrawer
        key={device.id}
        ask={() => this.list.ask(device)}
        device_types={catalogue.device_types}
        client_id={client_id}
        fetchDeviceList={this.reload}
        onClose={() => history.returnTo(this.listPath() + location.search)}
      />
    );
  }

  override render() {
    const { stock, clientele } = this.props;
    const { search, ticked, dialog } = this.state;
    const { devices } = this;
    const derived = this.derive();
    const { view, values, filters, selected } = derived;
    const onlySelected = this.showsOnlySelected(derived);
    const { isLoading } = stock;
    return (
      <>
        <ListPage
          id="kelvra_iot_platform_device"
          className={`device-list ${sideClasses[view.side]}`}
          tabs={this.tabs(view)}
          title={!view.isEmbedded && !isPhone() && "Devices"}
          head={this.head(view)}
          add={addWays(view, this.list)}
          filters={
            view.hasSelects
              ? filterBarOf(filters.bar, values, (values) => this.choose(values, search))
              : undefined
          }
          search={{
            value: search,
            placeholder: view.isEmbedded ? "Search by QR or Customer" : "Search by QR",
            disabled: selected.length > 1 && !view.isEmbedded && !isPhone(),
            onSearch: (search) => this.choose(values, search),
          }}
          onClear={view.hasSelects ? () => this.choose(clearedValues(filters.all, values), "") : undefined}
          above={this.above(derived)}
          selection={
            <SelectionBar
              count={selected.length}
              text="Devices Selected"
              onlySelected={onlySelected}
              onOnlySelected={(onlySelected) => this.setState({ onlySelected })}
              onDeselect={() => this.select([])}
              actions={selectionActions(selected, view, this.list).map((action) =>
                isLoading ? { ...action, allowed: false } : action,
              )}
            />
          }
          isLoaded={stock.hasCome && (devices !== undefined || stock.failure?.kind !== "refused")}
          failure={stock.failure}
          onRetry={this.reload}
          empty={isPhone() && devices?.length === 0 && <NoDataComponent page_name="device" />}
        >
          {this.editor(derived)}
          {(devices || isLoading) && (
            <DeviceRows
              rows={this.shown(derived)}
              view={view}
              list={this.list}
              selected={ticked}
              onSelect={this.select}
              loading={isLoading}
              asCards={isPhone()}
              restartOn={JSON.stringify([values, search, onlySelected])}
              onRowsShown={this.follow}
            />
          )}
        </ListPage>
        {dialog && (
          <DeviceDialog
            {...derived}
            {...dialog}
            list={this.list}
            link={this.link}
            clienteleFailure={clientele.failure}
            isClienteleAwaited={this.isClienteleAwaited}
            onRetry={clientele.retry}
            onClose={() => this.setState({ dialog: undefined })}
          />
        )}
      </>
    );
  }
}

/** The assigned or the unassigned devices. */
export class DeviceList extends Component<Props, Choice> {
  /** Only the assigned list can be narrowed by it. */
  private readonly account_type =
    viewerOf(this.props.page).side === "owner" && this.props.assignment === "assigned"
      ? "production"
      : undefined;

  override state: Choice = {
    account_type: this.account_type,
    application: firstApplication(this.props.page),
  };

  private readonly choose = (choice: Choice) => this.setState(choice);

  override render() {
    const { page, assignment } = this.props;
    // A phone has no select for the account type: what was chosen before it was turned must not narrow its list.
    const question = isPhone() ? { ...this.state, account_type: this.account_type } : this.state;
    return (
      <Asking
        question={question}
        keepsAnswer
        every={LIST_RENEWAL}
        ask={() => loadDevices(page, assignment, question)}
      >
        {(stock) => (
          <Asking ask={() => loadClientele(page, assignment)}>
            {(clientele) => (
              <Devices {...this.props} choice={question} onChoice={this.choose} {...{ stock, clientele }} />
            )}
          </Asking>
        )}
      </Asking>
    );
  }
}
