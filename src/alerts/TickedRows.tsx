import type { ReactNode } from "react";
import { union, without } from "es-toolkit";
import type { Failure } from "@/data/requests/outcome";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { AntSpin } from "@/kit/controls/AntSpin";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";

export interface Ticks<Row> {
  ids: readonly number[];
  nameOf(row: Row): string;
  /** False for a row that can't be ticked. */
  offers?(row: Row): boolean;
  onChange(ids: number[]): void;
}

interface Props<Row> {
  title: ReactNode;
  rows?: readonly Row[];
  /** Rules that could not be renewed may be others by now: nobody should switch them. */
  failure?: Failure;
  onRetry(): void;
  /** Loads the rules anew when a change got no answer, if `onRetry` would drop what is typed. */
  onLostAnswer?(): void;
  /** All rows wait for the platform. */
  isLoading: boolean;
  emptyText: string;
  ticks?: Ticks<Row>;
  children(row: Row): ReactNode;
}

function Tick<Row extends { id: number }>({
  rows,
  label,
  ticks,
}: {
  rows: readonly Row[];
  label: string;
  ticks: Ticks<Row>;
}) {
  const own = rows.filter((row) => ticks.offers?.(row) ?? true).map(({ id }) => id);
  const ticked = own.filter((id) => ticks.ids.includes(id)).length;
  return (
    <AntCheckbox
      text=""
      className="rule-tick"
      aria-label={label}
      disabled={own.length === 0}
      checked={ticked > 0 && ticked === own.length}
      indeterminate={ticked > 0 && ticked < own.length}
      onChange={({ target }) =>
        ticks.onChange(target.checked ? union(ticks.ids, own) : without(ticks.ids, ...own))
      }
    />
  );
}

/** A card of rules, one below the other, in all its states. */
export function TickedRows<Row extends { id: number }>(props: Props<Row>) {
  const { title, rows, failure, onRetry, isLoading, emptyText, ticks, children } = props;
  const body = () => {
    if (failure) return <LoadFailure failure={failure} onRetry={onRetry} />;
    if (!rows) return <SkeletonRows count={2} />;
    if (rows.length === 0) return <NoDataComponent text={emptyText} />;
    return (
      <AntSpin spinning={isLoading}>
        <ul className="rule-card-rows">
          {rows.map((row) => (
            <li key={row.id}>
              {ticks && <Tick rows={[row]} label={`Select ${ticks.nameOf(row)}`} ticks={ticks} />}
              {children(row)}
            </li>
          ))}
        </ul>
      </AntSpin>
    );
  };
  return (
    <section className="klvr-card rule-card">
      <header>
        {ticks && <Tick rows={(!failure && rows) || []} label="Select all" ticks={ticks} />}
        {title}
      </header>
      <AfterLostAnswer load={props.onLostAnswer ?? onRetry} />
      {body()}
    </section>
  );
}
