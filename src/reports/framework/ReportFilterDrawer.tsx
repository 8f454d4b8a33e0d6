import { useMemo, useState } from "react";
import type { Thing } from "@/data/records";
import type { ChosenPeriod } from "@/data/time";
import { AntSelect } from "@/kit/controls/AntSelect";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { ChooserShell } from "./ChooserShell";
import { ControlGroup } from "./ControlGroup";
import type { ChooserProps } from "./definition";
import type { Period } from "./period";
import { PeriodPicker } from "./PeriodPicker";

const ALL = "all";
const TAGS = 2;

interface ThingsFieldProps {
  things: readonly Pick<Thing, "id" | "name">[];
  ids: number[];
  onChange(ids: number[]): void;
}

export function ThingsField({ things, ids, onChange }: ThingsFieldProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Those of a partner belong to many customers, who each have a "DG 1".
  const options = useMemo(() => namedApart(things), [things]);
  const choose = (chosen: (number | typeof ALL)[]) => {
    if (!chosen.includes(ALL)) return onChange(chosen as number[]);
    // Nothing is left to choose, and the list covers "Apply".
    setIsOpen(false);
    onChange(things.map(({ id }) => id));
  };
  return (
    <ControlGroup label="Select things">
      <AntSelect
        mode="multiple"
        placeholder="Select Thing"
        allowClear
        showSearch={searchByLabel}
        maxTagCount={TAGS}
        maxTagPlaceholder={`+ ${ids.length - TAGS} things selected`}
        options={[{ value: ALL, label: "Select All" }, ...options]}
        value={ids}
        open={isOpen}
        onOpenChange={setIsOpen}
        // Who goes on with Tab right after a press in the list leaves it open, as far as the library goes.
        onBlur={(event) => event.relatedTarget && setIsOpen(false)}
        onChange={choose}
      />
    </ControlGroup>
  );
}

interface RangeFieldProps {
  period: Period;
  range: ChosenPeriod;
  onChange(range: ChosenPeriod): void;
}

/** Nothing for a report without a period. */
export const RangeField = (props: RangeFieldProps) =>
  props.period.control !== "none" && (
    <ControlGroup label="Select date range">
      <PeriodPicker {...props} />
    </ControlGroup>
  );

/** Which things, and which days. */
export const ReportFilterDrawer = <Choice,>({
  things,
  selection,
  period,
  ...shell
}: ChooserProps<Choice>) => (
  <ChooserShell
    {...shell}
    value={selection}
    isComplete={({ ids }) => ids.length > 0}
    renderFields={({ ids, range }, change) => (
      <>
        <ThingsField things={things} ids={ids} onChange={(ids) => change({ ids })} />
        <RangeField period={period} range={range} onChange={(range) => change({ range })} />
      </>
    )}
  />
);
