import { Component } from "react";
import { viewerOf } from "@/data/access";
import { getPagePath, readQuery } from "@/data/page-paths";
import { keepEqual } from "@/data/remember";
import { foundAmong } from "@/data/requests/found";
import { isPhone } from "@/data/screen";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { isSet } from "@/kit/filters/items";
import { clearedValues, filterBarOf } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { isSameDevice } from "../shared/sync";
import { addWays, type Dialog, type ListActions, selectionActions } from "./actions";
import { type Derived, listDeriver } from "./derive";
import { DeviceAddEditDrawer } from "./DeviceAddEditDrawer";
import { DeviceDialog } from "./DeviceDialog";
import { DeviceRows } from "./DeviceRows";
import { DeviceSource, noStock, type Stock } from "./DeviceSource";
import { type DeviceFilterValues, readAddress, writeAddress } from "./filters";
import { type ListView, listViewOf } from "./list-view";
import { loadDevices } from "./load";
import { type DeviceRow, withChange } from "./rows";
import "./lists.css";

interface Props {
  page: DevicePageProps;
  assignment: Assignment;
}

interface State {
  stock: Stock;
  /** Those of the address lie over them. */
  values: DeviceFilterValues;
  search: string;
  /** Inside customer management. */
  application?: number | string;
  ticked: number[];
  onlySelected: boolean;
  /** Devices are being unassigned, blocked or deleted. */
  isChanging?: boolean;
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

/** The assigned or the unassigned devices. */
export class DeviceList extends Component<Props, State> {
  override state: State = {
    stock: noStock,
    values: viewerOf(this.props.page).side === "owner" ? { account: "production" } : {},
    search: searchOf(this.props.page.location.search),
    application: firstApplication(this.props.page),
    ticked: [],
    onlySelected: false,
  };
  private source!: DeviceSource;
  private readonly sameView = keepEqual<ListView>();
  private readonly deriver = listDeriver();

  override componentDidMount() {
    const { page, assignment } = this.props;
    if (/\/devices\/?$/.test(page.location.pathname))
      page.history.replace(this.listPath() + page.location.search);
    this.source = new DeviceSource(page, assignment, (stock) => this.setState({ stock }));
    this.fetchDeviceList();
    this.getCustomerList();
  }

  override componentDidUpdate({ page: before }: Props) {
    const { page, assignment } = this.props;
    // The address as it is now: the one of the props lags behind quick typing.
    const search =
      page.location.search === before.location.search ? undefined : searchOf(page.history.location.search);
    if (search !== undefined && search !== this.state.search) this.setState({ search });
    if (assignment === "unassigned" && this.state.ticked.length > 0 && this.derive().found.length === 0)
      this.select([]);
  }

  override componentWillUnmount() {
    this.source.close();
  }

  private choice() {
    const { values, application } = this.state;
    return { account_type: values.account, application };
  }

  private readonly fetchDeviceList = () => void this.source.fetchDeviceList(this.choice());

  private readonly getCustomerList = () => void this.source.getCustomerList();

  private view() {
    return this.sameView(listViewOf(this.props.page, this.props.assignment, this.state.application));
  }

  private derive(): Derived {
    const { stock, values, search, ticked } = this.state;
    const chosen = { ...values, ...readAddress(this.props.page.location.search, this.props.assignment) };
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
    const { page, assignment } = this.props;
    const query = writeAddress(values, search, assignment);
    const isTyped = search !== this.state.search;
    this.setState(
      { values, search },
      values.account === this.state.values.account ? undefined : this.fetchDeviceList,
    );
    if (query !== page.history.location.search)
      page.history[isTyped ? "replace" : "push"](this.listPath() + query);
  }

  private readonly select = (ticked: number[]) =>
    this.setState(({ onlySelected }) => ({ ticked, onlySelected: onlySelected && ticked.length > 0 }));

  private readonly follow = (rows: readonly DeviceRow[]) => this.source.link.follow(rows.map(({ id }) => id));

  private readonly list: ListActions = {
    client_id: this.props.page.client_id,
    shown: () => this.shown(this.derive()),
    open: (kind, rows = []) => this.setState({ dialog: { kind, ids: rows.map(({ id }) => id) } }),
    edit: ({ id }) =>
      this.props.page.history.push(`${this.listPath()}/${id}/edit${this.props.page.location.search}`),
    ask: async ({ id }) => {
      const { devices } = await loadDevices(this.props.page, this.props.assignment, this.choice());
      return foundAmong(devices, (device) => isSameDevice(device.id, id), "This device");
    },
    during: async (change) => {
      if (this.state.isChanging) return;
      this.setState({ isChanging: true });
      await change().finally(() => this.setState({ isChanging: false }));
    },
    onChanged: this.fetchDeviceList,
    onGone: (ids) => {
      this.source.change((devices) => devices.filter(({ id }) => !ids.includes(id)));
      this.select([]);
      this.fetchDeviceList();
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
  private readonly chooseApplication = (application: number | string) =>
    this.setState({ application }, () => {
      const { history } = this.props.page;
      history.replace(this.listPath() + history.location.search);
      this.fetchDeviceList();
    });

  private head(view: ListView) {
    const { application_select_list: applications = [] } = this.props.page;
    if (!view.isEmbedded || applications.length < 2) return undefined;
    return (
      <AntSelect
        className="device-application"
        aria-label="Application"
        showSearch={searchByLabel}
        options={applications.map(({ value, name }) => ({ value, label: name }))}
        value={this.state.application}
        onChange={this.chooseApplication}
      />
    );
  }

  /** A customer who has no customers of its own misses nothing when they are refused. */
  private above({ view, filters, values }: Derived) {
    const { stock, search } = this.state;
    const ofLink = filters.ofLink.filter(({ name, item }) => item.optionData && isSet(values[name]));
    return (
      <>
        {stock.clienteleFailure && view.side !== "customer" && (
          <FailedNotice
            isLine
            message="The customers could not be loaded."
            failure={stock.clienteleFailure}
            onRetry={this.getCustomerList}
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
        fetchDeviceList={this.fetchDeviceList}
        onClose={() => history.returnTo(this.listPath() + location.search)}
      />
    );
  }

  override render() {
    const { stock, search, ticked, dialog } = this.state;
    const derived = this.derive();
    const { view, values, filters, selected } = derived;
    const onlySelected = this.showsOnlySelected(derived);
    const isBusy = stock.isLoading || Boolean(this.state.isChanging);
    const hasSelects = !view.isEmbedded && (!isPhone() || view.assignment === "unassigned");
    return (
      <>
        <ListPage
          id="kelvra_iot_platform_device"
          className={`device-list ${sideClasses[view.side]}`}
          tabs={this.tabs(view)}
          title={!view.isEmbedded && !this.tabs(view) && "Devices"}
          head={this.head(view)}
          add={addWays(view, this.list)}
          filters={
            hasSelects ? filterBarOf(filters.bar, values, (values) => this.choose(values, search)) : undefined
          }
          search={{
            value: search,
            placeholder: view.isEmbedded ? "Search by QR or Customer" : "Search by QR",
            disabled: selected.length > 1 && !view.isEmbedded && !isPhone(),
            onSearch: (search) => this.choose(values, search),
          }}
          onClear={hasSelects ? () => this.choose(clearedValues(filters.all, values), "") : undefined}
          above={this.above(derived)}
          selection={
            <SelectionBar
              count={selected.length}
              text="Devices Selected"
              onlySelected={onlySelected}
              onOnlySelected={(onlySelected) => this.setState({ onlySelected })}
              onDeselect={() => this.select([])}
              actions={selectionActions(selected, view, this.list).map((action) =>
                isBusy ? { ...action, allowed: false } : action,
              )}
            />
          }
          isLoaded={Boolean(stock.catalogue)}
          failure={stock.failure}
          onRetry={this.fetchDeviceList}
          empty={isPhone() && stock.devices?.length === 0 && <NoDataComponent page_name="device" />}
        >
          {this.editor(derived)}
          {(stock.devices || isBusy) && (
            <DeviceRows
              rows={this.shown(derived)}
              view={view}
              list={this.list}
              selected={ticked}
              onSelect={this.select}
              loading={isBusy}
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
            link={this.source.link}
            clienteleFailure={stock.clienteleFailure}
            onRetry={this.getCustomerList}
            onSims={(device_id, sim_details) =>
              this.source.change((devices) => withChange(devices, { device_id, sim_details }))
            }
            onClose={() => this.setState({ dialog: undefined })}
          />
        )}
      </>
    );
  }
}
