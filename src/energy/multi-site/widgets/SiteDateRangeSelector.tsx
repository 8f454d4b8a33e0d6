import { current, lastDays, previous } from "@/data/time";
import { AntSelect } from "@/kit/controls/AntSelect";

/** Widgets keep the name of their range: "This Month" goes on growing after midnight. */
export const ranges = {
  "This Month": () => current("month"),
  "Last Month": () => previous("month"),
  "Last 30 days": () => lastDays(30),
  "Last 90 days": () => lastDays(90),
};

export type RangeName = keyof typeof ranges;

const options = Object.keys(ranges).map((name) => ({ value: name, label: name }));

interface Props {
  /** The title of the widget. */
  of: string;
  value: RangeName;
  onChange(range: RangeName): void;
}

export const SiteDateRangeSelector = ({ of, value, onChange }: Props) => (
  <AntSelect
    className="site-ds-range"
    aria-label={`Period of ${of}`}
    value={value}
    options={options}
    onChange={onChange}
  />
);
