import { Component } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { isEqual } from "es-toolkit";
import { type PageProps, viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import { formatTime, LIST_RENEWAL, now, renewEvery, type TimeRange } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { AccessDenied } from "@/kit/feedback/Asked";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NetworkReturn } from "@/kit/feedback/NetworkReturn";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { ListPage } from "@/kit/lists/ListPage";
import { filterAndSortColumns } from "@/kit/tables/column-preferences";
import { hasSubscriptionAccess, type Tab, tabsOf } from "./access";
import { AddDevicesDrawer } from "./AddDevicesDrawer";
import { type Catalogue, NAMES_MISSING } from "./catalogue";
import { fieldsOf, hasPrices, type Row, withoutPrices } from "./fields";
import { filterItemsOf, filterTextsOf, getListQuery } from "./filters";
import {
  getEndingList,
  getSubscriptionList,
  getTemplateList,
  type Listing,
  pageOf,
  pageQuery,
  saveSubscriptionField,
  sheetOf,
} from "./list";
import { type Editing, SubscriptionDrawer } from "./SubscriptionDrawer";
import { type Paging, preferenceKeysOf, type RowAction, SubscriptionRows } from "./SubscriptionRows";
import { mrrText } from "./texts";

interface Props {
  page: PageProps;
  tab: Tab;
  /** Missing while it loads. */
  catalogue?: Catalogue;
  /** Asks for the catalogue again. */
  onRetry(): void;
}

interface State {
  paging: Paging;
  listing?: Listing;
  isLoading: boolean;
  failure?: Failure;
  /** Known once there were rows, and true for good once one had a price. */
  getsPrices?: boolean;
  /** While they are chosen, the listing holds all pages. */
  months?: TimeRange;
  editing?: Editing;
  addingDevicesTo?: Row;
  isExporting: boolean;
}

const tabNames = { subscription: "Subscriptions", template: "Templates" };

/** One of the two lists of the billing page, with its drawers. */
export class SubscriptionTab extends Component<Props, State> {
  override state: State = {
    paging: { page: 1, pageSize: 25 },
    isLoading: true,
    isExporting: false,
  };
  private readonly requests = new RequestSlots();
  private endRenewal?: () => void;
  /** The last one of each row: a second value must not be overtaken by the first. */
  private readonly runningSaves = new Map<number, Promise<unknown>>();

  override componentDidMount() {
    void this.load();
    this.endRenewal = renewEvery(LIST_RENEWAL, this.renew);
  }

  override componentDidUpdate({ page }: Props) {
    if (this.props.page.location.search !== page.location.search)
      this.turn({ ...this.state.paging, page: 1 });
  }

  override componentWillUnmount() {
    this.endRenewal?.();
    this.requests.close();
  }

  private pathOf(tab: string) {
    return getPagePath(this.props.page, tab === "template" ? "subscriptions?tab=template" : "subscriptions");
  }

  private get filterTexts() {
    return filterTextsOf(this.props.page.location.search, this.props.tab);
  }

  private get listQuery() {
    return getListQuery(this.filterTexts, this.state.paging.sorting);
  }

  private may(action: "add" | "edit") {
    return hasSubscriptionAccess(this.props.page, action, this.props.tab);
  }

  private fields(catalogue: Catalogue) {
    return fieldsOf(this.props.tab, catalogue, this.props.page.t);
  }

  private getListing() {
    const { tab, page } = this.props;
    const { paging, months } = this.state;
    if (tab === "template") return getTemplateList(page.client_id, this.listQuery);
    if (months) return getEndingList(page.client_id, this.listQuery, months);
    return getSubscriptionList(page.client_id, pageQuery(paging.page, paging.pageSize, this.listQuery));
  }

  private readonly load = () => {
    this.setState({ isLoading: true, failure: undefined });
    return this.ask();
  };

  /** Nobody waits for this: what is listed stays, also when it fails. */
  private readonly renew = () => {
    if (!this.state.isLoading && this.runningSaves.size === 0) void this.ask(this.state.listing);
  };

  private async ask(former?: Listing) {
    const isCurrent = this.requests.claim("list");
    const outcome = await settled(this.getListing());
    if (!isCurrent()) return;
    if (outcome.kind !== "done")
      return this.setState({ isLoading: false, listing: former, failure: outcome });
    const { rows } = outcome.reply;
    this.setState(({ getsPrices }) => ({
      isLoading: false,
      failure: undefined,
      listing: outcome.reply,
      getsPrices: rows.length > 0 ? getsPrices || hasPrices(rows) : getsPrices,
    }));
  }

  private readonly turn = (paging: Paging) => this.setState({ paging }, this.load);

  private readonly onPaging = (paging: Paging) => {
    const hasRows = this.state.months && this.state.listing;
    if (hasRows && isEqual(paging.sorting, this.state.paging.sorting)) this.setState({ paging });
    else this.turn(paging);
  };

  private readonly onMonths = (months: TimeRange | undefined) => {
    // Until its rows are there, the figures of the former range would stand beside the new one.
    this.setState({ months, listing: undefined });
    this.turn({ ...this.state.paging, page: 1 });
  };

  /** The row shows it at once: whoever fills the column goes on to the next while this one is being saved. */
  private readonly saveBuffer = async (row: Row, buffer_period: number) => {
    const { tab, page } = this.props;
    // A list on its way would bring the former value back, and so would one between two saves.
    this.requests.claim("list");
    this.setState(({ listing }) => ({
      listing: listing && {
        ...listing,
        rows: listing.rows.map((one) => (one.id === row.id ? { ...one, buffer_period } : one)),
      },
    }));
    const save = Promise.resolve(this.runningSaves.get(row.id)).then(() =>
      settled(saveSubscriptionField(tab, page.client_id, row, { buffer_period })),
    );
    this.runningSaves.set(row.id, save);
    const outcome = await save;
    if (this.runningSaves.get(row.id) === save) this.runningSaves.delete(row.id);
    tellOutcome(outcome, outcome.kind === "done" ? outcome.reply.message : undefined);
    if (this.runningSaves.size === 0) await this.load();
  };

  private readonly actionsOn = (row: Row): RowAction[] => {
    const isSubscription = this.props.tab === "subscription";
    const isTrial = row.plan_type === "free";
    return [
      this.may("edit") && { label: "Edit", run: () => this.setState({ editing: { stored: row } }) },
      isSubscription &&
        !isTrial &&
        this.may("edit") && { label: "Add Devices", run: () => this.setState({ addingDevicesTo: row }) },
      isSubscription &&
        isTrial &&
        this.may("add") && {
          label: "Convert to Paid",
          run: () => this.setState({ editing: { trial: row } }),
        },
    ].filter((action) => action !== false);
  };

  private async exportSubscriptions(catalogue: Catalogue) {
    const { page, tab } = this.props;
    if (this.state.isExporting) return;
    this.setState({ isExporting: true });
    const fields = filterAndSortColumns(page, this.fields(catalogue), preferenceKeysOf(tab));
    const outcome = await settled(
      Promise.all([
        sheetOf(page.client_id, this.listQuery, fields, this.state.months),
        import("@/kit/files/spreadsheet"),
      ]).then(async ([cells, { spreadsheetFile }]) => {
        const file = await spreadsheetFile(cells, "Subscriptions", { widths: fields.map(() => 22) });
        return saveReportFileOnDevice(
          file,
          `Subscriptions - ${formatTime(now(), "DD MMM YYYY, HH:mm")}.xlsx`,
        );
      }),
    );
    this.setState({ isExporting: false });
    tellOutcome(outcome);
  }

  private bar(catalogue: Catalogue, mrr: number | undefined) {
    const { page, tab } = this.props;
    const { months, isExporting } = this.state;
    const setting = { catalogue, isOwner: viewerOf(page).side === "owner", isPhone: isPhone() };
    const isSubscriptions = tab === "subscription";
    return (
      <div className="subscription-bar">
        <GenericFilter
          isFlexWrap
          backgroundWhite
          width={isPhone() ? "100%" : 420}
          filterData={(search) => filterItemsOf(tab, filterTextsOf(search, tab), setting)}
          url={this.pathOf(tab)}
          location={page.location}
          history={page.history}
        >
          {isSubscriptions && (
            <InstantRangePicker
              picker="month"
              format="MMM YYYY"
              placeholder={["Ending from", "Ending until"]}
              value={months}
              onChange={this.onMonths}
            />
          )}
        </GenericFilter>
        {isSubscriptions && (
          <div className="subscription-totals">
            {mrr !== undefined && (
              <p>
                MRR <strong>{mrrText(page.t, mrr)}</strong>
              </p>
            )}
            <AntButton
              aria-label="Export"
              icon={<DownloadOutlined />}
              loading={isExporting}
              // The line above says so: the file would lack names. What was refused doesn't come later either.
              disabled={catalogue.failure?.kind === "failed"}
              onClick={() => this.exportSubscriptions(catalogue)}
            >
              Export
            </AntButton>
          </div>
        )}
      </div>
    );
  }

  private body(catalogue: Catalogue) {
    const { page, tab } = this.props;
    const { listing, getsPrices, months, paging, isLoading, editing, addingDevicesTo } = this.state;
    const rows = listing?.rows ?? [];
    const fields = this.fields(catalogue);
    const hidesPrices = tab === "subscription" && getsPrices === false;
    const drawer = {
      onDone: this.load,
      onClose: () => this.setState({ editing: undefined, addingDevicesTo: undefined }),
    };
    return (
      <>
        {catalogue.failure && !this.state.failure && (
          <FailedNotice
            isLine
            message={NAMES_MISSING}
            failure={catalogue.failure}
            onRetry={this.props.onRetry}
          />
        )}
        {this.bar(catalogue, listing?.mrr)}
        {(listing || isLoading) && (
          <SubscriptionRows
            {...{ page, tab, paging }}
            fields={hidesPrices ? withoutPrices(fields) : fields}
            rows={months ? pageOf(rows, paging.page, paging.pageSize) : rows}
            total={tab === "subscription" ? (listing?.total ?? 0) : undefined}
            loading={isLoading}
            actionsOn={this.actionsOn}
            onBuffer={this.may("edit") ? this.saveBuffer : undefined}
            onPaging={this.onPaging}
          />
        )}
        {editing && (
          <SubscriptionDrawer
            {...editing}
            {...drawer}
            {...{ tab, catalogue, t: page.t, client_id: page.client_id }}
            rows={rows}
            onRetry={this.props.onRetry}
            mayUseTemplates={tabsOf(page).includes("template")}
          />
        )}
        {addingDevicesTo && <AddDevicesDrawer {...drawer} row={addingDevicesTo} />}
      </>
    );
  }

  override render() {
    const { page, tab, catalogue } = this.props;
    const { listing, failure } = this.state;
    const isRefused = !listing && failure?.kind === "refused";
    const tabs = tabsOf(page).map((value) => ({ value, name: tabNames[value] }));
    const add = {
      label: tab === "template" ? "Add Template" : "Add Subscription",
      run: () => this.setState({ editing: {} }),
    };
    return (
      <ListPage
        id="subscription_list"
        tabs={
          tabs.length > 1
            ? { tabs, value: tab, onChange: (chosen) => page.history.push(this.pathOf(chosen)) }
            : undefined
        }
        title={tabs.length === 1 && tabNames[tab]}
        add={this.may("add") && !isRefused ? [add] : []}
        isLoaded={Boolean(catalogue)}
        failure={isRefused ? undefined : failure}
        onRetry={this.load}
        empty={isRefused && <AccessDenied message={failure.message} />}
      >
        {catalogue && this.body(catalogue)}
        {failure && !isRefused && <NetworkReturn onReturn={this.renew} />}
      </ListPage>
    );
  }
}
