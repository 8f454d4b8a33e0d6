import { Component } from "react";
import { isEqual } from "es-toolkit";
import type { RouteProps } from "@/data/access";
import { readQuery, writeQuery } from "@/data/page-paths";
import { isPhone } from "@/data/screen";
import { type ChosenPeriod, isAfterToday, rangeNow, rangePickerDefaults } from "@/data/time";
import { AntPagination } from "@/kit/controls/AntPagination";
import { classes } from "@/kit/controls/classes";
import { NewDay } from "@/kit/dates/NewDay";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { Asked } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SelectWithFilter } from "@/kit/filters/SelectWithFilter";
import type { TagSelection } from "@/kit/filters/tag-filter";
import { pagerLook, phonePagerLook, rangeText as pagerText } from "@/kit/tables/pager";
import { showTitle } from "@/kit/text/page-title";
import { ChangeDays } from "./ChangeDays";
import { changeLogRanges, periodIn, RANGE_KEY, rangeText } from "./entries";
import { loadChanges, loadFilterConfig, type Scope } from "./requests";
import "@/kit/lists/ListPage.css";
import "./change-log.css";

interface Props extends Scope, Pick<RouteProps, "location" | "history"> {
  /** A short list of the newest changes, with nothing to choose. */
  only_recent?: boolean;
}

interface State {
  page: number;
  size: number;
  filter: TagSelection;
  /** Of the last answer: the pager stays in its place while another page loads. */
  total: number;
}

const pickerConfig = { ...rangePickerDefaults, disabledDate: isAfterToday };

/** Who changed what, day by day. */
export class ChangeLogView extends Component<Props, State> {
  override state: State = { page: 1, size: 20, filter: {}, total: 0 };
  private restoreTitle?: () => void;

  override componentDidMount() {
    const { only_recent, history, location } = this.props;
    if (only_recent) return;
    this.restoreTitle = showTitle("Change Logs");
    history.name(this.addressOf(periodIn(location.search)));
  }

  /** The menu's entry, and the tab in a customer's drawer, lead back to the first period. */
  override componentDidUpdate({ location }: Props) {
    if (location.search && !this.props.location.search) this.setState({ page: 1 });
  }

  override componentWillUnmount() {
    this.restoreTitle?.();
  }

  // Both controls also tell of a press that changes nothing: it brings no answer, and so no total.
  private readonly onPeriodChange = (period: ChosenPeriod | undefined) => {
    if (!period || rangeText(period) === rangeText(periodIn(this.props.location.search))) return;
    this.setState({ page: 1, total: 0 });
    this.props.history.replace(this.addressOf(period));
  };

  private readonly onFilterChange = (filter: TagSelection) => {
    if (!isEqual(filter, this.state.filter)) this.setState({ filter, page: 1, total: 0 });
  };

  private addressOf(period: ChosenPeriod) {
    const { pathname, search } = this.props.location;
    return pathname + writeQuery({ ...readQuery(search), [RANGE_KEY]: rangeText(period) });
  }

  private get subject() {
    const { client_id, customer_id } = this.props;
    return [client_id, customer_id];
  }

  private top(period: ChosenPeriod) {
    return (
      <Asking question={this.subject} ask={() => loadFilterConfig(this.props)}>
        {({ data, retry, renew }) => (
          <>
            <div className="change-log-top">
              <span className="klvr-label">Filter Change Logs</span>
              <div className="change-log-filter">
                <SelectWithFilter config={data?.config} onFilterChange={this.onFilterChange} />
              </div>
              <PeriodSelect
                period={period}
                ranges={changeLogRanges}
                config={pickerConfig}
                style_type="dotted"
                onChange={this.onPeriodChange}
              />
            </div>
            {data?.failure && (
              <FailedNotice
                isLine
                message="Some choices of the filter could not be loaded."
                failure={data.failure}
                onRetry={retry}
                onReturn={renew}
              />
            )}
          </>
        )}
      </Asking>
    );
  }

  private above(total: number) {
    if (this.props.only_recent) return <h3>Recent Change Logs ({total})</h3>;
    const { page, size } = this.state;
    const shown: [number, number] = [(page - 1) * size + 1, Math.min(page * size, total)];
    return (
      <div className="change-log-pager">
        <p>Currently Showing {pagerText("-", "of", "Change Logs")(total, shown)}</p>
        <AntPagination
          size="small"
          showLessItems
          showSizeChanger={pagerLook.showSizeChanger}
          {...(isPhone() && phonePagerLook)}
          total={total}
          current={page}
          pageSize={size}
          onChange={(number, pageSize) => this.setState({ page: number, size: pageSize })}
        />
      </div>
    );
  }

  override render() {
    const { only_recent, location } = this.props;
    const period = periodIn(location.search);
    const { total, ...chosen } = this.state;
    const choice = only_recent ? undefined : { ...chosen, range: rangeNow(period, changeLogRanges)! };
    return (
      <div id="change_logs" className={classes("list-page", only_recent && "only-rcnt")}>
        {/* "Today" has become yesterday. */}
        <NewDay onBegin={() => this.forceUpdate()} />
        {choice && this.top(period)}
        <div className="klvr-card change-log-body">
          {total > 0 && this.above(total)}
          <Asked
            question={[this.subject, choice]}
            ask={() => loadChanges(this.props, choice)}
            onAnswer={({ total_count }) => this.setState({ total: Number(total_count) || 0 })}
          >
            {({ change_log_data }) => <ChangeDays entries={change_log_data} />}
          </Asked>
        </div>
      </div>
    );
  }
}
