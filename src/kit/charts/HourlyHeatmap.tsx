import { Component } from "react";
import { formatTime, now } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import { arrowKeys } from "./arrow-keys";
import { type HourBox, hourBoxes, type HourlyEntry } from "./hours";
import "./HourlyHeatmap.css";

interface Props {
  /** Any time of the day to show. */
  day?: number;
  data?: readonly HourlyEntry[];
  /** The legend that the page shows beside the hours; without it there are no boxes. */
  colors?: readonly { value: number; color: string; text: string }[];
  avgDataAvailabilityPercent?: string;
  /** For hours without an entry. */
  defaultTooltipText?: string;
  footerText?: string;
  /** For a page that keeps a clock of its own; the user's zone when missing. */
  zone?: string;
  /** Gets the start of the hour. */
  onHourClick?: (hour: number) => void;
}

interface State {
  day?: number;
  selected?: number;
}

const moveFocus = arrowKeys(".hourly-heatmap-container", { ArrowLeft: -1, ArrowRight: 1 });

/** One day, hour by hour, coloured by how much data came in. */
export class HourlyHeatmap extends Component<Props, State> {
  override state: State = {};

  static getDerivedStateFromProps({ day }: Props, state: State): State | null {
    return day === state.day ? null : { day, selected: undefined };
  }

  onBoxClick = (selected: number) => {
    this.setState({ selected });
    this.props.onHourClick?.(selected);
  };

  box = ({ hour, text, colour }: HourBox, index: number) => {
    const isSelected = hour === this.state.selected;
    return (
      <AntTooltip key={hour} title={text}>
        <button
          type="button"
          className={classes("box", isSelected && "border")}
          style={{ background: colour }}
          aria-label={text}
          aria-pressed={isSelected}
          tabIndex={index === 0 ? 0 : -1}
          onClick={() => this.onBoxClick(hour)}
          onKeyDown={moveFocus}
        />
      </AntTooltip>
    );
  };

  override render() {
    const { day = now(), data, colors, avgDataAvailabilityPercent = "" } = this.props;
    const { defaultTooltipText = "", footerText = "", zone } = this.props;
    const boxes = data && colors ? hourBoxes(day, data, defaultTooltipText, zone) : [];
    return (
      <div className="hourly-heatmap-container">
        <div className="date-text">{formatTime(day, "DD MMMM, YYYY", zone)}</div>
        <div className="date-text mar-bot">(Avg Data Availability : {avgDataAvailabilityPercent})</div>
        <div className="box-container-top">{boxes.filter((box) => !box.isAfternoon).map(this.box)}</div>
        <div className="box-container-bottom">{boxes.filter((box) => box.isAfternoon).map(this.box)}</div>
        <div className="footer-text">{footerText}</div>
      </div>
    );
  }
}
