import { Component } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { isEqual } from "es-toolkit";
import { type PageProps, viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { replyIn, settled } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { formatTime, LIST_RENEWAL, now, type TimeRange } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { ListPage } from "@/kit/lists/ListPage";
import { filterAndSortColumns } from "@/kit/tables/column-preferences";
import { hasSubscriptionAccess, type Tab, tabsOf } from "./access";
import { AddDevicesDrawer } from "./AddDevicesDrawer";
import { type Catalogue, loadCustomers } from "./catalogue";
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
import { type Opened, SubscriptionDrawer } from "./SubscriptionDrawer";
import { type Paging, preferenceKeysOf, type RowAction, SubscriptionRows } from "./SubscriptionRows";
import { mrrText } from "./texts";

interface Props {
  page: PageProps;
  tab: Tab;
  names: Answer<Catalogue>;
}

interface State {
  paging: Paging;
  /** The address that this page of the list belongs to: another choice begins with the first one. */
  turnedAt?: string;
  /** Known once there were rows, and true for good once one had a price. */
  getsPrices?: boolean;
  /** While they are chosen, the listing holds all pages. */
  months?: TimeRange;
  /** How many are under way. */
  saves: number;
  editing?: Opened;
  addingDevicesTo?: Row;
  isExporting: boolean;
}

type Answered = Answer<Listing & Pick<State, "months">>;

const tabNames = { subscription: "Subscriptions", template: "Templates" };

/** One of the two lists of the billing page, with its drawers. */
export class SubscriptionTab extends Component<Props, State> {
  override state: State = { paging: { page: 1, pageSize: 25 }, saves: 0, isExporting: false };
  /** Of each row: a second value must not be overtaken by the first. */
  private readonly lastSaves = new Map<number, Promise<unknown>>();

  private pathOf(tab: string) {
    return getPagePath(this.props.page, tab === "template" ? "subscriptions?tab=template" : "subscriptions");
  }

  private get filterTexts() {
    return filterTextsOf(this.props.page.location.search, this.props.tab);
  }

  private get paging(): Paging {
    const { paging, turnedAt } = this.state;
    return turnedAt === this.props.page.location.search ? paging : { ...paging, page: 1 };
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

  private readonly getListing = async () => {
    const { tab, page } = this.props;
    const { months } = this.state;
    if (tab === "template") return getTemplateList(page.client_id, this.listQuery);
    if (months) return { ...(await getEndingList(page.client_id, this.listQuery, months)), months };
    const { paging } = this;
    return getSubscriptionList(page.client_id, pageQuery(paging.page, paging.pageSize, this.listQuery));
  };

  private readonly onListing = ({ rows, total }: Listing) => {
    const { paging } = this;
    const lastPage = Math.ceil(total / paging.pageSize) || 1;
    // A changed row may leave the filtered list, and the last page with it.
    if (rows.length === 0 && paging.page > lastPage) this.turn({ ...paging, page: lastPage });
    this.setState(({ getsPrices }) => ({
      getsPrices: rows.length > 0 ? getsPrices || hasPrices(rows) : getsPrices,
    }));
  };

  private readonly turn = (paging: Paging) =>
    this.setState({ paging, turnedAt: this.props.page.location.search });

  private readonly onMonths = (months: TimeRange | undefined) => {
    this.setState({ months });
    this.turn({ ...this.paging, page: 1 });
  };

  /** The row shows it at once: whoever fills the column goes on to the next while this one is being saved. */
  private async saveBuffer({ change, retry }: Answered, row: Row, buffer_period: number) {
    const { tab, page } = this.props;
    const show = (days: Row["buffer_period"]) =>
      change((listing) => ({
        ...listing,
        rows: listing.rows.map((one) => (one.id === row.id ? { ...one, buffer_period: days } : one)),
      }));
    show(buffer_period);
    const former = this.lastSaves.get(row.id);
    const save = settled(saveSubscriptionField(tab, page.client_id, row, { buffer_period }, former));
    this.lastSaves.set(row.id, save);
    this.setState(({ saves }) => ({ saves: saves + 1 }));
    const outcome = await save;
    const isDone = outcome.kind === "done";
    if (isDone) tellOutcome(outcome, outcome.reply.message);
    else if (this.lastSaves.get(row.id) === save) {
      show(row.buffer_period);
      tellOutcome(outcome);
    }
    this.setState(
      ({ saves }) => ({ saves: saves - 1 }),
      () => this.state.saves === 0 && retry(),
    );
  }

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

  /** The customer may have been added since the page was opened. Those that are known stay if they can't be had anew. */
  private readonly add = async () => {
    const { page, names } = this.props;
    this.setState({ editing: {} });
    const customers = replyIn(await settled(loadCustomers(page)));
    if (customers) names.change((catalogue) => ({ ...catalogue, ...customers }));
  };

  /** Whoever chooses others while they are asked for gets those: the file doesn't say what was chosen. */
  private async chosenSheet(fields: ReturnType<typeof fieldsOf>): ReturnType<typeof sheetOf> {
    const { listQuery } = this;
    const { months } = this.state;
    const cells = await sheetOf(this.props.page.client_id, listQuery, fields, months);
    const isStillChosen = isEqual([listQuery, months], [this.listQuery, this.state.months]);
    return isStillChosen ? cells : this.chosenSheet(fields);
  }

  private async exportSubscriptions(catalogue: Catalogue) {
    const { page, tab } = this.props;
    if (this.state.isExporting) return;
    this.setState({ isExporting: true });
    const fields = filterAndSortColumns(page, this.fields(catalogue), preferenceKeysOf(tab));
    const outcome = await settled(
      Promise.all([this.chosenSheet(fields), import("@/kit/files/spreadsheet")]).then(
        async ([cells, { spreadsheetFile }]) => {
          const file = await spreadsheetFile(cells, "Subscriptions", { widths: fields.map(() => 22) });
          return saveReportFileOnDevice(
            file,
            `Subscriptions - ${formatTime(now(), "DD MMM YYYY, HH:mm")}.xlsx`,
          );
        },
      ),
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

  private body(catalogue: Catalogue, answer: Answered, listing: Listing | undefined) {
    const { page, tab } = this.props;
    const { getsPrices, months, editing, addingDevicesTo } = this.state;
    const { paging } = this;
    const { isLoading, failure, retry } = answer;
    const { names } = this.props;
    const notice = catalogue.failure && (
      <FailedNotice
        isLine
        message="Some names of customers or types could not be loaded."
        failure={catalogue.failure}
        onRetry={names.retry}
        onReturn={names.renew}
      />
    );
    const rows = listing?.rows ?? [];
    const fields = this.fields(catalogue);
    const hidesPrices = tab === "subscription" && getsPrices === false;
    const drawer = {
      onDone: retry,
      onClose: () => this.setState({ editing: undefined, addingDevicesTo: undefined }),
    };
    return (
      <>
        {!failure && notice}
        {this.bar(catalogue, listing?.mrr)}
        {(listing || isLoading) && (
          <SubscriptionRows
            {...{ page, tab, paging }}
            fields={hidesPrices ? withoutPrices(fields) : fields}
            rows={months ? pageOf(rows, paging.page, paging.pageSize) : rows}
            total={tab === "subscription" ? (listing?.total ?? 0) : undefined}
            loading={isLoading}
            actionsOn={this.actionsOn}
            onBuffer={this.may("edit") ? (row, days) => void this.saveBuffer(answer, row, days) : undefined}
            onPaging={this.turn}
          />
        )}
        {editing && (
          <SubscriptionDrawer
            {...editing}
            {...drawer}
            {...{ tab, catalogue, t: page.t, client_id: page.client_id }}
            rows={rows}
            notice={notice}
            mayUseTemplates={tabsOf(page).includes("template")}
          />
        )}
        {addingDevicesTo && (
          <AddDevicesDrawer
            {...drawer}
            client_id={page.client_id}
            catalogue={catalogue}
            row={addingDevicesTo}
          />
        )}
      </>
    );
  }

  private readonly layOut = (answer: Answered) => {
    const { page, tab, names } = this.props;
    const { data, isFormer, failure } = answer;
    // The figures of other months would stand beside the new ones, and rows of another choice beside a failure.
    const isOfOther = !isEqual(data?.months, this.state.months) || (isFormer && failure);
    const listing = isOfOther ? undefined : data;
    const isRefused = !listing && failure?.kind === "refused";
    const tabs = tabsOf(page).map((value) => ({ value, name: tabNames[value] }));
    const add = {
      label: tab === "template" ? "Add Template" : "Add Subscription",
      run: this.add,
    };
    return (
      <ListPage
        id="subscription_list"
        tabs={
          tabs.length > 1
            ? { tabs, value: tab, onChange: (chosen) => page.history.push(this.pathOf(chosen)) }
            : undefined
        }
        title={tabs.length === 1 ? tabNames[tab] : !isPhone() && "Billing"}
        add={this.may("add") && !isRefused ? [add] : []}
        isLoaded={names.hasCome}
        failure={isRefused ? undefined : failure}
        onRetry={answer.retry}
        empty={isRefused && <AccessDenied message={failure.message} />}
      >
        {names.data && this.body(names.data, answer, listing)}
      </ListPage>
    );
  };

  override render() {
    const { paging } = this;
    const { months, saves } = this.state;
    const isWhole = months || this.props.tab === "template";
    return (
      <Asking
        question={[this.listQuery, months, !isWhole && [paging.page, paging.pageSize]]}
        keepsAnswer
        every={LIST_RENEWAL}
        pauses={saves > 0}
        ask={this.getListing}
        onAnswer={this.onListing}
      >
        {this.layOut}
      </Asking>
    );
  }
}
