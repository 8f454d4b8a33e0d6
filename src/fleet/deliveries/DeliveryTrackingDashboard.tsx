import { Component } from "react";
import type { PageProps } from "@/data/access";
import { decodeText, getPagePath } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { remember } from "@/data/remember";
import { type Outcome, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isTabletOrDesk } from "@/data/screen";
import {
  type ChosenPeriod,
  current,
  endOf,
  lastDays,
  previous,
  rangeNow,
  rangePickerDefaults,
} from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { asFilterOption, chosenOf, type FilterValue } from "@/kit/filters/items";
import { TableList } from "@/kit/tables/TableList";
import { Figures } from "@/kit/text/Figures";
import { ReportDownload, ReportHeader } from "@/reports";
import { buildDeliveryKpis, shareText } from "./figures";
import { describeTransactions } from "./file";
import { GraphWithZoomModal } from "./GraphWithZoomModal";
import {
  fetchDeliveryData,
  fetchWholeDeliveryData,
  getCategoryThings,
  kindOf,
  type DeliveryData,
} from "./load";
import { columns, shownTransactions, transactionsOf, type Transaction } from "./rows";
import { TransactionMobileDetails } from "./TransactionMobileDetails";
import { TransactionsMobileList, type Paging } from "./TransactionsMobileList";
import "./deliveries.css";

interface State {
  period: ChosenPeriod;
  /** Absent while it is asked for; done without data for a customer who has neither kind of things. */
  answer?: Outcome<DeliveryData | undefined>;
  search: string;
  chosen: (string | number)[];
  paging: Paging;
  isNarrow: boolean;
  /** Two dispensers may give the same dispense id: the key of the row that was pressed. */
  opened?: string;
}

const presets = () => ({
  "Last 30 Days": lastDays(30),
  "This Month": current("month"),
  "Last Month": previous("month"),
});

const pickerSettings = {
  ...rangePickerDefaults,
  disabledDate: (day: number) => day < lastDays(90)[0] || day > endOf("day"),
};

/** What fuel dispensers have dispensed, or what beacons have seen. */
export class DeliveryTrackingDashboard extends Component<PageProps, State> {
  override state: State = {
    period: "Last 30 Days",
    search: "",
    chosen: [],
    paging: { page: 1, size: 10 },
    isNarrow: !isTabletOrDesk(),
  };
  private readonly requests = new RequestSlots();
  private things?: Thing[];
  private readonly transactionsOf = remember(transactionsOf);
  private readonly shownTransactions = remember(shownTransactions);

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    void this.getFinalData();
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.requests.close();
  }

  private readonly windowResize = () => this.setState({ isNarrow: !isTabletOrDesk() });

  private async load(fetchData = fetchDeliveryData) {
    this.things ??= await getCategoryThings(this.props);
    const kind = kindOf(this.things);
    return kind && fetchData(this.props, kind, this.things, rangeNow(this.state.period, presets)!);
  }

  private readonly getFinalData = async () => {
    this.narrow({ answer: undefined });
    const isCurrent = this.requests.claim("deliveries");
    const answer = await settled(this.load());
    if (isCurrent()) this.setState({ answer });
  };

  /** Other rows begin on their first page. */
  private narrow(change: Partial<State>) {
    this.setState((state) => ({ ...state, ...change, paging: { ...state.paging, page: 1 } }));
  }

  private readonly onPeriodChange = (period: ChosenPeriod | undefined) =>
    period && this.setState({ period, answer: undefined }, this.getFinalData);
  private readonly onSearch = (search: string) => this.narrow({ search });
  private readonly applyFilterSelect = (value: FilterValue) => this.narrow({ chosen: chosenOf(value) });
  private readonly onPaging = (paging: Paging) => this.setState({ paging });
  private readonly closeDetails = () => this.props.history.returnTo(getPagePath(this.props, "dashboard"));

  private readonly openDetails = ({ key, trnn = "" }: Transaction) => {
    this.setState({ opened: key });
    this.props.history.push(getPagePath(this.props, `dashboard/${encodeURIComponent(trnn)}/details`));
  };

  private get data() {
    const { answer } = this.state;
    return replyIn(answer);
  }

  private rowsOf(data: DeliveryData) {
    return this.shownTransactions(this.transactionsOf(data), this.state.search, this.state.chosen);
  }

  private readonly prepareFile = async () => {
    const { is_white_label, vendor_name } = this.props;
    const { search, chosen } = this.state;
    // The button waits for things that have transactions, but the period may have been changed since.
    const shown = this.data;
    const data = !shown || shown.count ? (await this.load(fetchWholeDeliveryData))! : shown;
    return {
      description: describeTransactions(data, search, chosen),
      look: { is_white_label, vendor_name },
    };
  };

  private withoutDataRender() {
    const { answer } = this.state;
    if (!answer) return <SkeletonRows />;
    if (answer.kind === "done") return <NoDataComponent text="No Thing Found" />;
    return <LoadFailure failure={answer} onRetry={this.getFinalData} />;
  }

  private detailsRender(id: string) {
    const { data } = this;
    const rows = data ? this.transactionsOf(data).filter(({ trnn }) => trnn === id) : [];
    const row = rows.find(({ key }) => key === this.state.opened) ?? rows[0];
    return (
      <>
        <ReportHeader title={`Dispense ID: ${id}`} onBack={this.closeDetails} />
        {data ? <TransactionMobileDetails data={row} /> : this.withoutDataRender()}
      </>
    );
  }

  private rowsRender(data: DeliveryData) {
    const { category_name: kind } = data;
    const rows = this.rowsOf(data);
    if (rows.length === 0) return <NoDataComponent text="No Data Found" />;
    if (!this.state.isNarrow) return <TableList columns={columns[kind]} dataSource={rows} breakPoint={200} />;
    return (
      <TransactionsMobileList
        kind={kind}
        rows={rows}
        paging={this.state.paging}
        onPaging={this.onPaging}
        onOpen={kind === "fuel_dispenser" ? this.openDetails : undefined}
      />
    );
  }

  private bodyRender(data: DeliveryData) {
    const { search, chosen } = this.state;
    const thingFilter = {
      optionData: data.things.map(asFilterOption),
      selectValue: chosen,
      placeholder: "Filter Thing",
      filterType: "thing",
      sorted: true,
      multiSelect: true,
      allowClear: true,
      showSearch: true,
    };
    const share = shareText(data);
    const placeholder = data.category_name === "beacon" ? "Search Device" : "Search Dispense ID";
    return (
      <>
        <div className="delivery-figures">
          <Figures
            valueFirst
            figures={buildDeliveryKpis(data).map(({ text, value }) => ({
              name: text,
              value,
              className: "klvr-card",
            }))}
          />
          <GraphWithZoomModal data={data} />
        </div>
        <FilterSelectWithSearch
          noSpaceForFilterTag
          filterData={[thingFilter]}
          applyFilterSelect={this.applyFilterSelect}
          searchObject={{ placeholder, value: search }}
          onSearch={this.onSearch}
        />
        {share && <small>{share}</small>}
        {this.rowsRender(data)}
      </>
    );
  }

  private dashboardRender() {
    const { data } = this;
    const { period, search, chosen } = this.state;
    return (
      <>
        <ReportDownload subject={[period, search, chosen]} prepare={this.prepareFile}>
          {(download, isBusy) => (
            <ReportHeader
              title="Transactions"
              onDownload={download}
              isDisabled={!data}
              isDownloading={isBusy}
            >
              <PeriodSelect
                period={period}
                ranges={presets}
                config={pickerSettings}
                onChange={this.onPeriodChange}
              />
            </ReportHeader>
          )}
        </ReportDownload>
        {data ? this.bodyRender(data) : this.withoutDataRender()}
      </>
    );
  }

  override render() {
    const id = this.state.isNarrow ? this.props.match.params["id"] : undefined;
    return (
      <div id="delivery_tracking">
        {/* "Today" and "this month" stand beside any period. */}
        <NewDay onBegin={this.getFinalData} />
        {id === undefined ? this.dashboardRender() : this.detailsRender(decodeText(id))}
      </div>
    );
  }
}
