import { useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { type Catalogue, getTotalParamOptions, thingsOf } from "./catalogue";
import type { Draft } from "./draft";
import { ControlGroup } from "../framework/ControlGroup";
import { keysOfThing, withKeysOfThing } from "./options";
import { ParameterBoxes, SelectAll } from "../framework/ParameterBoxes";
import { ParameterPicker } from "./ParameterPicker";

interface Props {
  catalogue: Catalogue;
  draft: Draft;
  onChange(changes: Partial<Draft>): void;
}

const IN_THE_FORM = 8;

const modes = [
  { label: "Same for All Things", value: "total" },
  { label: "Select Thing Wise", value: "thing_wise" },
];

const countText = (count: number) => (count ? ` (${String(count).padStart(2, "0")} Parameter Selected)` : "");

/** One choice of parameters for all things, or one for each. */
export function ParameterField({ catalogue, draft, onChange }: Props) {
  const [pressed, setPressed] = useState<number>();
  const [picker, setPicker] = useState({ openings: 0, visible: false });
  const { device_id_list: ids, param_type_radio: mode } = draft;
  const active = ids.find((id) => id === pressed) ?? ids[0] ?? 0;
  const boxes = {
    options: getTotalParamOptions(
      catalogue,
      mode === "total" ? draft : { ...draft, device_id_list: [active] },
    ),
    chosen: keysOfThing(draft, active),
    onChange: (keys: string[]) => onChange(withKeysOfThing(draft, active, keys)),
  };
  const { options, chosen } = boxes;
  return (
    <ControlGroup
      label="Select Parameters *"
      problem={ids.length > 0 && chosen.length === 0 && "Please select parameters !"}
    >
      <AntRadioGroup
        options={modes}
        value={mode}
        onChange={({ target }) => onChange({ param_type_radio: target.value as typeof mode })}
      />
      {mode === "thing_wise" && (
        <div className="custom-report-things">
          {thingsOf(catalogue, ids).map(({ id, name }) => (
            <button
              key={id}
              type="button"
              title={name}
              aria-pressed={id === active}
              onClick={() => setPressed(id)}
            >
              {name}
            </button>
          ))}
        </div>
      )}
      {options.length > 0 && (
        <div className="custom-report-parameters">
          <SelectAll {...boxes} text={`Select all${countText(chosen.length)}`} />
          <ParameterBoxes {...boxes} options={options.slice(0, IN_THE_FORM)} />
          {options.length > IN_THE_FORM && (
            <AntButton
              shape="round"
              onClick={() => setPicker({ openings: picker.openings + 1, visible: true })}
            >
              {"Show more >"}
            </AntButton>
          )}
        </div>
      )}
      <ParameterPicker
        key={picker.openings}
        {...boxes}
        visible={picker.visible}
        onClose={() => setPicker({ ...picker, visible: false })}
      />
    </ControlGroup>
  );
}
