import { Component, type CSSProperties } from "react";
import LeftOutlined from "@ant-design/icons/LeftOutlined";
import RightOutlined from "@ant-design/icons/RightOutlined";
import { Button } from "antd";
import { addTime, endOf, now, startOf } from "@/data/time";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import { type CalendarBand, type CalendarDay, calendarMonths, shownWindow } from "./calendar";
import { CalendarMonth } from "./CalendarMonth";
import "./CalendarHeatmap.css";

interface Props {
  /** The whole range; the current month when missing. */
  startDate?: number;
  endDate?: number;
  /** At any time of their days. */
  data?: readonly { time: number; value: number | string }[];
  /** Bands by their lowest value, in ascending order. */
  colors?: readonly CalendarBand[];
  showMonth?: number;
  legendStyle?: "none" | "default" | "custom_1";
  onDateClick?: (day: CalendarDay) => void;
  /** For days without a value, or below every band. */
  defaultColor?: string;
  /** Distances and sizes in pixels. */
  monthSpace?: number;
  rectWidth?: number;
  marginBottom?: number;
  marginRight?: number;
  textColor?: string;
  shouldStartMonday?: boolean;
  fadeAnimation?: { animate: boolean; duration: number };
  classNames?: string;
  /** For a page that keeps a clock of its own; the user's zone when missing. */
  zone?: string;
}

interface State {
  /** Where the user has paged to. */
  start: number;
}

const weekdays = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];

interface ArrowProps {
  side: "left" | "right";
  name: string;
  disabled: boolean;
  onClick: () => void;
}

const Arrow = ({ side, name, disabled, onClick }: ArrowProps) => (
  <Button
    type="text"
    className={classes("arrow-icon", `${side}-icon`, disabled && "disable")}
    icon={side === "left" ? <LeftOutlined /> : <RightOutlined />}
    aria-label={name}
    disabled={disabled}
    onClick={onClick}
  />
);

const Legend = ({ colors }: { colors: readonly CalendarBand[] }) =>
  colors.map(({ value, color, text }) => (
    <span key={value} className="color-code">
      <span className="color" style={{ background: color }} />
      <span className="code">
        <FormattedText text={text ?? String(value)} />
      </span>
    </span>
  ));

/** One value for each day, a few months at a time. */
export class CalendarHeatmap extends Component<Props, State> {
  override state: State = { start: this.props.startDate ?? startOf("month", now(), this.props.zone) };

  page = (months: number, from: number) =>
    this.setState({ start: addTime(from, months, "month", this.props.zone) });

  private style(): CSSProperties {
    const { rectWidth = 12, marginBottom = 4, marginRight = 4, monthSpace = 40 } = this.props;
    const { textColor = "var(--text)", fadeAnimation } = this.props;
    return {
      "--heatmapRect": `${rectWidth}px`,
      "--heatmapRowGap": `${marginBottom}px`,
      "--heatmapColumnGap": `${marginRight}px`,
      "--heatmapText": textColor,
      "--heatmapFade": `${fadeAnimation?.duration ?? 0.5}s`,
      "--heatmapMonthSpace": `${monthSpace}px`,
    } as CSSProperties;
  }

  override render() {
    const { zone, showMonth = 3 } = this.props;
    const { startDate = startOf("month", now(), zone), endDate = endOf("month", now(), zone) } = this.props;
    const { data, colors, defaultColor = "#c30006", legendStyle = "none" } = this.props;
    const { shouldStartMonday, fadeAnimation, classNames, onDateClick } = this.props;
    const bands = Array.isArray(colors) ? colors : [];
    const shown = shownWindow({ startDate, endDate, showMonth, zone }, this.state.start);
    const days = Array.isArray(data) ? data : [];
    const firstWeekday = shouldStartMonday ? 1 : 0;
    return (
      <div className="heatmap-container" style={this.style()}>
        <div className="heatmap">
          {shown.hasArrows && (
            <Arrow
              side="left"
              name="Earlier"
              disabled={shown.isFirst}
              onClick={() => this.page(-1, shown.from)}
            />
          )}
          <div
            className={classes(
              "heatmap-months",
              fadeAnimation?.animate !== false && "heatmap-fading",
              classNames,
            )}
          >
            <div className="heatmap-weekdays" aria-hidden>
              {weekdays.map((_, index) => (
                <span key={weekdays[index]}>{weekdays[(index + firstWeekday) % 7]}</span>
              ))}
            </div>
            {calendarMonths(shown.from, shown.upto, days, bands, defaultColor, zone).map((month) => (
              <CalendarMonth
                key={month.days[0]!.date}
                {...month}
                firstWeekday={firstWeekday}
                zone={zone}
                onDateClick={onDateClick}
              />
            ))}
          </div>
          {shown.hasArrows && (
            <Arrow
              side="right"
              name="Later"
              disabled={shown.isLast}
              onClick={() => this.page(1, shown.from)}
            />
          )}
        </div>
        <div className="legend">{legendStyle !== "none" && <Legend colors={bands} />}</div>
      </div>
    );
  }
}
