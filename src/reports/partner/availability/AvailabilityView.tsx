import { Component } from "react";
import { viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { type Outcome, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { formatTime, now, rangePickerDefaults } from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { reportGenerationCompleted } from "@/kit/report/headless";
import { CustomizableTable } from "@/kit/tables/CustomizableTable";
import { pagerLook } from "@/kit/tables/pager";
import type { ReportProps } from "../../framework/definition";
import { ReportDownload } from "../../framework/ReportDownload";
import { ReportHeader, type ReportHeaderProps } from "../../framework/ReportHeader";
import { LoadingCard, ReportCard } from "../../framework/SectionBody";
import { FocusableTable } from "../../framework/SectionTable";
import { ownersOf } from "../../schedule/draft";
import { ReportScheduleDrawer } from "../../schedule/ReportScheduleDrawer";
import { getTableColumns } from "./columns";
import {
  availabilityPresets,
  type Catalogue,
  createFilterData,
  disabledDate,
  filtersOfAddress,
} from "./filters";
import { availabilityFile, type AvailabilityPage, loadPage, type Subject } from "./requests";
import type { AvailabilityRow } from "./rows";

interface Props {
  page: ReportProps;
  catalogue: Catalogue;
  header: Pick<ReportHeaderProps, "title" | "onBack">;
}

interface State {
  pageNumber: number;
  pageSize: number;
  /** The last answer stays while the next one loads. */
  table?: Outcome<AvailabilityPage>;
  bodyLoading: boolean;
  isScheduling: boolean;
}

/** Up to this width the filters stand in a drawer. */
const NARROW = 900;

/** The filters of the address, and the assets that match them page by page. */
export class AvailabilityView extends Component<Props, State> {
  override state: State = { pageNumber: 1, pageSize: 25, bodyLoading: true, isScheduling: false };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getRenderData();
  }

  override componentDidUpdate({ page }: Props) {
    if (page.location.search !== this.props.page.location.search) this.onUrlChange();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private subject(): Subject {
    const { page, catalogue } = this.props;
    return { client_id: page.client_id, filters: filtersOfAddress(page.location.search), catalogue };
  }

  private readonly getRenderData = async () => {
    const isCurrent = this.requests.claim("table");
    this.setState({ bodyLoading: true });
    const table = await settled(loadPage(this.subject(), this.state.pageNumber, this.state.pageSize));
    if (isCurrent()) this.setState({ table, bodyLoading: false });
  };

  private onUrlChange() {
    this.setState({ pageNumber: 1 }, this.getRenderData);
  }

  private readonly onTableChange = (pageNumber: number, pageSize: number) =>
    this.setState({ pageNumber, pageSize }, this.getRenderData);

  private readonly prepareFile = () =>
    availabilityFile(
      this.subject(),
      `${this.props.header.title}-${formatTime(now(), "DD MMM YYYY, HH:mm:ss")}`,
    );

  private renderFilters(isInDrawer: boolean, isDisabled: boolean) {
    const { page, catalogue } = this.props;
    const { filters } = this.subject();
    return (
      <GenericFilter
        filterData={(search) => createFilterData(catalogue, filtersOfAddress(search), isInDrawer)}
        url={getPagePath(page, "partner-reports/data-availability-report")}
        location={page.location}
        history={page.history}
        rangePickerConfig={{
          ranges: availabilityPresets,
          datePickerConfig: {
            ...rangePickerDefaults,
            disabledDate: (day) => disabledDate(filters.range, day),
          },
        }}
        isFlexWrap
        hideIconCount
        backgroundWhite
        is_all_disabled={isDisabled}
      />
    );
  }

  private readonly renderHeader = (download: () => void, isDownloading: boolean) => {
    const { page, header } = this.props;
    const isDisabled = this.state.bodyLoading || isDownloading;
    const canSchedule =
      viewerOf(page).side === "owner" || page.enabled_features.includes("Reports:Scheduled");
    const isNarrow = window.innerWidth <= NARROW;
    // While rows load they stay usable: who chooses by keyboard would lose the place.
    const filters = this.renderFilters(isNarrow, isDownloading);
    return (
      <>
        <ReportHeader
          {...header}
          onSchedule={canSchedule ? () => this.setState({ isScheduling: true }) : undefined}
          onDownload={download}
          hidesDownloadText={isNarrow}
          isDownloading={isDownloading}
          isDisabled={isDisabled}
        >
          {isNarrow && filters}
        </ReportHeader>
        {!isNarrow && filters}
      </>
    );
  };

  private renderTable() {
    const { table, bodyLoading, pageNumber, pageSize } = this.state;
    if (table && table.kind !== "done" && !bodyLoading) {
      return <FailedNotice failure={table} onRetry={this.getRenderData} />;
    }
    if (!table) return <LoadingCard />;
    const shown = replyIn(table);
    return (
      <ReportCard>
        <CustomizableTable<AvailabilityRow>
          {...this.props.page}
          preferenceKeys={["data_availability_report", "table"]}
          tableProps={{
            columns: getTableColumns(this.subject().filters.range),
            dataSource: shown?.rows,
            rowKey: "thing_id",
            size: "small",
            bordered: true,
            sticky: true,
            components: { table: FocusableTable },
            scroll: { x: "100%" },
            loading: bodyLoading,
            pagination: {
              ...pagerLook,
              className: "whole-pager",
              placement: ["topEnd"],
              current: pageNumber,
              pageSize,
              total: shown?.total,
              pageSizeOptions: [10, 20, 25, 50, 100],
              onChange: this.onTableChange,
            },
          }}
        />
      </ReportCard>
    );
  }

  private renderSchedule() {
    const { range, categoryId, vendorId, clientId, thingIds } = this.subject().filters;
    return (
      <ReportScheduleDrawer
        {...ownersOf(this.props.page)}
        report_type="Data Availability Report"
        period={range}
        selected_category={categoryId}
        selected_partner={vendorId}
        selected_customer={clientId}
        selected_things={thingIds}
        scheduleDrawerClosed={() => this.setState({ isScheduling: false })}
      />
    );
  }

  override render() {
    return (
      <>
        <NewDay onBegin={this.getRenderData} />
        <ReportDownload
          formats={["xlsx"]}
          subject={this.props.page.location.search}
          prepare={this.prepareFile}
          onSaved={reportGenerationCompleted}
        >
          {this.renderHeader}
        </ReportDownload>
        {this.renderTable()}
        {this.state.isScheduling && this.renderSchedule()}
      </>
    );
  }
}
