import { useState } from "react";
import { matches } from "@/data/searching";
import { AntOption } from "@/kit/controls/AntOption";
import { AntSelect } from "@/kit/controls/AntSelect";
import { classes } from "@/kit/controls/classes";
import { SearchInput } from "@/kit/controls/SearchInput";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import { isDangerous } from "./figures";
import type { ParameterTrend, TrendParameter } from "./trend";
import "./parameter-list.css";

interface Props {
  trend: Pick<ParameterTrend, "parameters" | "selected" | "select">;
  /** Where the list is not called "Parameters". */
  title?: string;
  /** How much it is now, as a text; nothing for what has no such value. */
  valueNow?(key: string): string | undefined;
}

export const ParameterName = ({ parameter: { name, unit } }: { parameter: TrendParameter }) => (
  <>
    <FormattedText text={name} />
    {unit && <small> ({unit})</small>}
  </>
);

function Entry({ trend, valueNow, parameter }: Props & { parameter: TrendParameter }) {
  const isSelected = parameter === trend.selected;
  const value = valueNow?.(parameter.key);
  return (
    <li>
      <button
        type="button"
        className={classes("parameter-entry", isSelected && "selected")}
        aria-current={isSelected}
        onClick={() => trend.select(parameter.key)}
      >
        <span className="parameter-name">
          <ParameterName parameter={parameter} />
          {parameter.threshold && (
            <small className="parameter-threshold">Threshold: {parameter.threshold}</small>
          )}
        </span>
        {value !== undefined && (
          <strong className={classes(isDangerous(value, parameter) && "danger")}>{value}</strong>
        )}
      </button>
    </li>
  );
}

/** What the thing measures, with its values of the moment; on narrow windows a select. */
export function ParameterList(props: Props) {
  const { parameters, selected, select } = props.trend;
  const [search, setSearch] = useState("");
  const found = parameters.filter(({ name }) => matches(plainText(name), search));
  return (
    <section className="parameter-list klvr-card" aria-label="Parameters">
      <div className="parameter-select">
        <h2>{props.title ?? "Select Parameter"}</h2>
        <AntSelect aria-label="Select Parameter" value={selected?.key} onChange={select}>
          {parameters.map((parameter) => (
            <AntOption key={parameter.key} value={parameter.key}>
              <ParameterName parameter={parameter} />
            </AntOption>
          ))}
        </AntSelect>
      </div>
      <div className="parameter-entries">
        <h2>{props.title ?? "Parameters"}</h2>
        <SearchInput value={search} onSearch={setSearch} placeholder="Search Parameter" />
        <ul>
          {found.map((parameter) => (
            <Entry key={parameter.key} {...props} parameter={parameter} />
          ))}
        </ul>
      </div>
    </section>
  );
}
