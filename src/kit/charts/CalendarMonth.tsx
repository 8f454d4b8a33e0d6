import { formatTime, wallClock } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { arrowKeys } from "./arrow-keys";
import type { CalendarDay } from "./calendar";

interface Props {
  name: string;
  days: readonly CalendarDay[];
  /** 1 when weeks start on Monday. */
  firstWeekday: 0 | 1;
  zone?: string;
  onDateClick?: (day: CalendarDay) => void;
}

const textOf = ({ date, count }: CalendarDay, zone?: string) =>
  `${formatTime(date, "DD MMM YYYY", zone)}: ${count === undefined || Number.isNaN(count) ? "No Data" : count}`;

const moveFocus = arrowKeys(".heatmap-months", { ArrowUp: -1, ArrowDown: 1, ArrowLeft: -7, ArrowRight: 7 });

/** The days of one month as squares, a column for each week. */
export const CalendarMonth = ({ name, days, firstWeekday, zone, onDateClick }: Props) => (
  <div className="heatmap-month">
    <div className="heatmap-month-name">{name}</div>
    <div className="heatmap-days">
      {days.map((day, index) => (
        <AntTooltip key={day.date} title={textOf(day, zone)}>
          <button
            type="button"
            aria-label={textOf(day, zone)}
            tabIndex={index === 0 ? 0 : -1}
            style={{
              background: day.color,
              gridRow:
                index === 0 ? ((wallClock(day.date, zone).day() - firstWeekday + 7) % 7) + 1 : undefined,
            }}
            onClick={() => onDateClick?.(day)}
            onKeyDown={moveFocus}
          />
        </AntTooltip>
      ))}
    </div>
  </div>
);
