import type { Thing } from "@/data/records";
import { AntSelect } from "@/kit/controls/AntSelect";
import { ChooserShell } from "./ChooserShell";
import { ControlGroup } from "./ControlGroup";
import type { ChooserProps } from "./definition";
import { ALL, choicesOf, type MakeAndKva, thingsWith } from "./make-and-kva";
import { RangeField } from "./ReportFilterDrawer";

interface DetailProps {
  label: string;
  choices: string[];
  value: string;
  onChange(value: string): void;
}

const Detail = ({ label, choices, value, onChange }: DetailProps) => (
  <div>
    <span className="klvr-label" aria-hidden>
      {label}
    </span>
    <AntSelect
      aria-label={label}
      showSearch
      options={choices.map((choice) => ({ value: choice, label: choice }))}
      value={value}
      onChange={(chosen: string) => onChange(chosen)}
    />
  </div>
);

interface ChoiceProps {
  things: readonly Thing[];
  choice: MakeAndKva;
  onChange(choice: MakeAndKva): void;
}

function MakeAndRating({ things, choice, onChange }: ChoiceProps) {
  const { make, kva } = choice;
  return (
    <ControlGroup label="Select things with">
      <div className="report-chooser-pair">
        <Detail
          label="Make"
          choices={choicesOf(things, "make")}
          value={make}
          onChange={(chosen) => onChange({ make: chosen, kva: ALL })}
        />
        <Detail
          label="KVA"
          choices={choicesOf(thingsWith(things, { make, kva: ALL }), "kva")}
          value={kva}
          onChange={(chosen) => onChange({ make, kva: chosen })}
        />
      </div>
    </ControlGroup>
  );
}

/** Which days, and the things of which make and rating. A report starts it with `anyMakeAndKva`. */
export const ReportCustomizeDrawer = ({
  things,
  selection,
  period,
  onApply,
  ...shell
}: ChooserProps<MakeAndKva>) => (
  <ChooserShell
    {...shell}
    look="drawer"
    value={selection}
    onApply={(draft) => onApply({ ...draft, ids: thingsWith(things, draft.choice).map(({ id }) => id) })}
    renderFields={({ range, choice }, change) => (
      <>
        <RangeField period={period} range={range} onChange={(range) => change({ range })} />
        <MakeAndRating things={things} choice={choice} onChange={(chosen) => change({ choice: chosen })} />
      </>
    )}
  />
);
