import { useState } from "react";
import type { Thing } from "@/data/records";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { ChooserShell } from "../../framework/ChooserShell";
import { ControlGroup } from "../../framework/ControlGroup";
import type { ChooserProps } from "../../framework/definition";
import { ParameterBoxes, SelectAll } from "../../framework/ParameterBoxes";
import { RangeField, ThingsField } from "../../framework/ReportFilterDrawer";
import { ReportTabs } from "../../framework/ReportTabs";
import {
  allParametersOf,
  optionsOf,
  type ParameterOption,
  parametersOf,
  type ViolationChoice,
  violationTypes,
  wholeChoice,
} from "./choice";

interface ListProps {
  options: ParameterOption[];
  ticked: ParameterOption[];
  onChange(ticked: ParameterOption[]): void;
}

function ParameterList({ options, ticked, onChange }: ListProps) {
  const boxes = {
    options,
    chosen: ticked.map(({ value }) => value),
    onChange: (keys: string[]) => onChange(options.filter(({ value }) => keys.includes(value))),
  };
  return (
    <div>
      <SelectAll text="Select All" {...boxes} />
      <ParameterBoxes {...boxes} />
    </div>
  );
}

interface FieldsProps {
  /** The chosen ones. */
  things: Thing[];
  choice: ViolationChoice;
  onChange(changes: Partial<ViolationChoice>): void;
}

const TypesField = ({ choice: { violation_type }, onChange }: FieldsProps) => (
  <ControlGroup label="Violation type">
    <ParameterBoxes
      options={violationTypes.map((type) => ({ value: type, label: type }))}
      chosen={violation_type}
      onChange={(chosen) =>
        onChange({ violation_type: violationTypes.filter((type) => chosen.includes(type)) })
      }
    />
  </ControlGroup>
);

/** The dialog has no room for more names. */
const MOST_TABS = 3;

function ThingTabs({ things, choice, onChange }: FieldsProps) {
  const [opened, setOpened] = useState<number>();
  const thing = things.find(({ id }) => id === opened) ?? things[0]!;
  return (
    <ReportTabs
      labels={things.map(({ name }) => name)}
      open={things.indexOf(thing)}
      onChange={(place) => setOpened(things[place]!.id)}
      most={MOST_TABS}
    >
      <ParameterList
        options={optionsOf(thing)}
        ticked={parametersOf(choice, thing.id)}
        onChange={(ticked) =>
          onChange({ thing_wise_param: { ...choice.thing_wise_param, [thing.id]: ticked } })
        }
      />
    </ReportTabs>
  );
}

const modes = [
  { label: "Same for All Things", value: "total" },
  { label: "Select Thing Wise", value: "thing_wise" },
];

function ParametersField(props: FieldsProps) {
  const { things, choice, onChange } = props;
  return (
    <ControlGroup label="Select Parameters">
      <AntRadioGroup
        options={modes}
        value={choice.param_type_radio}
        onChange={({ target }) => onChange({ param_type_radio: target.value, ...allParametersOf(things) })}
      />
      {choice.param_type_radio === "total" ? (
        <ParameterList
          options={optionsOf(...things)}
          ticked={choice.tpara}
          onChange={(tpara) => onChange({ tpara })}
        />
      ) : (
        <ThingTabs {...props} />
      )}
    </ControlGroup>
  );
}

/** Which things, days, levels and parameters. Other things begin with all their parameters ticked. */
export function ViolationReportFilterModal({
  things,
  selection,
  period,
  onApply,
  ...shell
}: ChooserProps<ViolationChoice>) {
  const byId = new Map(things.map((thing) => [thing.id, thing]));
  const thingsOf = (ids: number[]) => ids.flatMap((id) => byId.get(id) ?? []);
  return (
    <ChooserShell
      {...shell}
      value={selection}
      isComplete={({ ids, choice }) => ids.length > 0 && choice.violation_type.length > 0}
      onApply={(draft) => onApply({ ...draft, choice: wholeChoice(draft.choice, thingsOf(draft.ids)) })}
      renderFields={({ ids, range, choice }, change) => {
        const fields: FieldsProps = {
          things: thingsOf(ids),
          choice,
          onChange: (changes) => change({ choice: { ...choice, ...changes } }),
        };
        return (
          <>
            <ThingsField
              things={things}
              ids={ids}
              onChange={(ids) => change({ ids, choice: { ...choice, ...allParametersOf(thingsOf(ids)) } })}
            />
            <RangeField period={period} range={range} onChange={(range) => change({ range })} />
            {ids.length > 0 && <TypesField {...fields} />}
            {ids.length > 0 && <ParametersField {...fields} />}
          </>
        );
      }}
    />
  );
}
