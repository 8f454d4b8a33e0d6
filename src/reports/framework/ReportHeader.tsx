import type { ReactNode } from "react";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import ControlOutlined from "@ant-design/icons/ControlOutlined";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import TableOutlined from "@ant-design/icons/TableOutlined";
import { compact } from "es-toolkit";
import type { TimeFormat } from "@/data/records";
import { type ChosenPeriod, formatTimeByPreference, rangeNow } from "@/data/time";
import { BackButton } from "@/kit/actions/BackButton";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import type { Period } from "./period";
import { PeriodPicker } from "./PeriodPicker";
import "./report-header.css";

/** Each entry is there only with its callback. */
export interface ReportHeaderProps {
  title: string;
  onBack?(): void;
  period?: Period;
  range?: ChosenPeriod;
  /** Of a period that is shown as text. */
  time_format?: TimeFormat;
  onRangeChange?(range: ChosenPeriod): void;
  onColumns?(): void;
  onSchedule?(): void;
  onCustomize?(): void;
  /** "Customize" unless said. */
  customizeText?: string;
  onDownload?(): void;
  /** "Download" unless said. */
  downloadText?: string;
  /** Only the icon of "Download" is seen. */
  hidesDownloadText?: boolean;
  isDownloading?: boolean;
  /** Neither "Schedule" nor "Download" can be pressed. */
  isDisabled?: boolean;
  /** A page's own controls, beside the period. */
  children?: ReactNode;
}

function HeaderPeriod({ period, range, time_format, onRangeChange }: ReportHeaderProps) {
  if (!period || !range || period.control === "none") return null;
  if (period.control !== "text" && onRangeChange) {
    return <PeriodPicker period={period} range={range} onChange={onRangeChange} />;
  }
  const [from, upto] = rangeNow(range, period.presets)!.map((at) =>
    formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm"),
  );
  return (
    <p className="report-period-text">
      from <time>{from}</time> to <time>{upto}</time>
    </p>
  );
}

interface EntryProps {
  icon: ReactNode;
  text: string;
  disabled?: boolean;
  onClick(): void;
}

/** On a phone only its icon is seen. */
const Entry = ({ icon, text, disabled, onClick }: EntryProps) => (
  <AntButton
    className="report-header-entry"
    icon={icon}
    aria-label={text}
    title={text}
    disabled={disabled}
    onClick={() => onClick()}
  >
    {text}
  </AntButton>
);

export function ReportHeader(props: ReportHeaderProps) {
  const {
    title,
    onBack,
    onColumns,
    onSchedule,
    onCustomize,
    onDownload,
    downloadText = "Download",
    isDownloading,
  } = props;
  const hasPeriod = props.period && props.period.control !== "none";
  // A single button needs no line to itself.
  const isAlone = !hasPeriod && !props.children && compact([onSchedule, onColumns, onCustomize]).length === 1;
  return (
    <div className="report-header">
      <div className="report-header-title">
        {onBack && <BackButton onClick={onBack} />}
        <h1>{title}</h1>
      </div>
      <div className={classes("report-header-tools", isAlone && "is-alone")}>
        <div className="report-header-period">
          <HeaderPeriod {...props} />
          {props.children}
        </div>
        {onSchedule && (
          <Entry
            icon={<ClockCircleOutlined aria-hidden />}
            text="Schedule"
            disabled={props.isDisabled}
            onClick={onSchedule}
          />
        )}
        {onColumns && <Entry icon={<TableOutlined aria-hidden />} text="Columns" onClick={onColumns} />}
        {onCustomize && (
          <Entry
            icon={<ControlOutlined aria-hidden />}
            text={props.customizeText ?? "Customize"}
            onClick={onCustomize}
          />
        )}
      </div>
      {onDownload && (
        <AntButton
          type="primary"
          className="report-header-download"
          icon={<DownloadOutlined aria-hidden />}
          aria-label={downloadText}
          title={props.hidesDownloadText ? downloadText : undefined}
          loading={isDownloading}
          disabled={props.isDisabled}
          onClick={() => onDownload()}
        >
          {!props.hidesDownloadText && downloadText}
        </AntButton>
      )}
    </div>
  );
}
