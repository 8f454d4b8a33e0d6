import { useMemo, useState } from "react";
import { partition } from "es-toolkit";
import { inStoredOrder } from "@/data/edits";
import type { Choice, Named } from "@/data/records";
import { AntSelect, type AntSelectProps } from "@/kit/controls/AntSelect";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { idsOf, isAll } from "./choice";

interface Props extends Pick<AntSelectProps, "id" | "placeholder" | "disabled" | "maxTagCount"> {
  offered: readonly Named[];
  value: Choice;
  /** Offers "All"; once it is chosen, "locked" keeps it so. */
  all?: "free" | "locked";
  /** Shown as chosen, but no part of the value. */
  included?: readonly number[];
  /** Says nothing of the ids that it can't show. */
  isSilent?: boolean;
  chosenFirst?: boolean;
  onChange(value: number[] | "*"): void;
}

const none: number[] = [];

export const moreTag = (omitted: readonly unknown[]) => `+ ${omitted.length} more`;

/** Several of a list, by name. Ids of the value that the list lacks are not shown, and stay in it. */
export function IdsSelect(props: Props) {
  const { offered, value, all, included = none, isSilent, chosenFirst, onChange, ...select } = props;
  const hasAll = isAll(value);
  const known = useMemo(() => new Set(offered.map(({ id }) => id)), [offered]);
  const named = useMemo(() => namedApart(offered), [offered]);
  const options = useMemo(
    () => [
      ...(all ? [{ value: "*", label: "All", disabled: hasAll && all === "locked" }] : []),
      ...partition(named, ({ value }) => !hasAll && included.includes(value))
        .flat()
        .map((option) => ({ ...option, disabled: hasAll || included.includes(option.value) })),
    ],
    [named, all, hasAll, included],
  );
  const ids = idsOf(value);
  // Were they moved while the list is open, the second press of a double click would hit another row.
  const [first, setFirst] = useState(ids);
  const unseen = ids.filter((id) => !known.has(id));
  // "All" that is taken back was a slip: it gives back what it stood for, also what can't be seen.
  const [beforeAll, setBeforeAll] = useState(none);
  const change = (chosen: (number | "*")[]) => {
    if (hasAll) return onChange(beforeAll);
    if (isAll(chosen)) {
      setBeforeAll(ids);
      return onChange("*");
    }
    // What is included now may have been chosen by itself before.
    const kept = ids.filter((id) => !known.has(id) || included.includes(id));
    onChange(inStoredOrder(ids, [...kept, ...idsOf(chosen).filter((id) => !included.includes(id))]));
  };
  return (
    <>
      <AntSelect
        {...select}
        mode="multiple"
        showSearch={searchByLabel}
        maxTagPlaceholder={moreTag}
        options={
          chosenFirst ? partition(options, (option) => first.includes(Number(option.value))).flat() : options
        }
        value={hasAll ? ["*"] : [...new Set([...ids, ...included])].filter((id) => known.has(id))}
        onOpenChange={(isOpen) => isOpen && setFirst(ids)}
        onChange={change}
      />
      {!hasAll && !isSilent && unseen.length > 0 && (
        <p className="users-quiet users-hint">{unseen.length} more, not shown here, will be kept.</p>
      )}
    </>
  );
}
