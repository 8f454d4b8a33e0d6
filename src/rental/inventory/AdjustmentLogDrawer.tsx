import { Component } from "react";
import { getInventoryChangeLogs } from "@/data/endpoints/inventory";
import { listOf } from "@/data/lenient";
import type { InventoryChange, InventoryItem, TimeFormat } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import {
  type ChosenPeriod,
  current,
  formatTimeByPreference,
  lastDays,
  lastThreeMonths,
  previous,
  rangeNow,
  rangePickerDefaults,
  type RangePresets,
  startOf,
} from "@/data/time";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntPagination } from "@/kit/controls/AntPagination";
import { NewDay } from "@/kit/dates/NewDay";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { planLimit } from "@/kit/dates/plan-limit";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { phonePagerLook } from "@/kit/tables/pager";
import { changeText, logDaysOf } from "./log-days";

interface Props {
  customer_id: number;
  item: InventoryItem;
  time_format?: TimeFormat;
  onClose(): void;
}

interface State {
  period: ChosenPeriod;
  page: number;
  pageSize: number;
}

const ANY_TIME = "Select date range";

const adjustmentLogRanges: RangePresets = () => ({
  "This Month": current("month"),
  "Last Month": previous("month"),
  "Last 3 Months": lastThreeMonths(),
  "Last 120 Days": lastDays(120),
  // It ends before it begins, which stands for no range.
  [ANY_TIME]: [startOf("day"), startOf("day") - 1],
});

/** How the stock of one item has changed, a page at a time. */
export class AdjustmentLogDrawer extends Component<Props, State> {
  override state: State = { period: ANY_TIME, page: 1, pageSize: 10 };

  private readonly load = () => {
    const { customer_id, item } = this.props;
    const { page, pageSize, period } = this.state;
    const [from_time, upto_time] = period === ANY_TIME ? [] : rangeNow(period, adjustmentLogRanges)!;
    return replyOf(
      getInventoryChangeLogs(customer_id, {
        page_no: page,
        results_per_page: pageSize,
        from_time,
        upto_time,
        item_ids: [item.id],
        order_by: "DESC",
      }),
    );
  };

  private readonly choosePeriod = (period: ChosenPeriod = ANY_TIME) => this.setState({ period, page: 1 });

  private renderDays(changes: InventoryChange[]) {
    const { item, time_format } = this.props;
    if (changes.length === 0) return <NoDataComponent text="No adjustment logs found !" height="50vh" />;
    return logDaysOf(changes).map(({ header, changes: ofDay }) => (
      <section key={header} className="inventory-log-day">
        <h3>{header}</h3>
        <ol>
          {ofDay.map((change) => (
            <li key={`${change.time} ${change.stock_before_adjust} ${change.stock_after_adjust}`}>
              <time>{formatTimeByPreference(time_format, change.time, "HH:mm")}</time>
              <div>
                <p>{changeText(change, item.unit)}</p>
                {change.comment && <small>{change.comment}</small>}
              </div>
            </li>
          ))}
        </ol>
      </section>
    ));
  }

  override render() {
    const { item, onClose } = this.props;
    const { page, pageSize } = this.state;
    return (
      <AntDrawer
        visible
        className="inventory-log"
        width={isPhone() ? "100%" : Math.min(767, window.innerWidth)}
        title={
          <>
            {item.name} <span>- Adjustment logs</span>
          </>
        }
        onClose={onClose}
      >
        {/* "Today" has become yesterday. */}
        <NewDay onBegin={() => this.forceUpdate()} />
        <PeriodSelect
          period={this.state.period}
          ranges={adjustmentLogRanges}
          config={{ ...rangePickerDefaults, disabledDate: planLimit(6) }}
          onChange={this.choosePeriod}
        />
        <Asked question={this.state} ask={this.load}>
          {({ data, total_count = 0 }) => (
            <>
              {total_count > 0 && (
                <AntPagination
                  size="small"
                  align="end"
                  current={page}
                  pageSize={pageSize}
                  total={total_count}
                  showSizeChanger
                  {...(isPhone() && phonePagerLook)}
                  pageSizeOptions={[10, 20, 30]}
                  showTotal={(total, [from, upto]) => `Showing ${from}-${upto} of ${total}`}
                  onChange={(next, size) => this.setState({ page: next, pageSize: size })}
                />
              )}
              {this.renderDays(listOf(data))}
            </>
          )}
        </Asked>
      </AntDrawer>
    );
  }
}
