/*
 * Renders published inputs, selects, buttons and radios in variants picked for their looks. Two of
 * the controls are driven from state here: the labelled input and the multiple select, whose
 * handlers are the bare state setters. The rest get fixed values or a default and report nothing
 * back to this component.
 */
import { useState } from "react";
import { AntButton } from "@/kit/published/AntButton";
import { AntInput } from "@/kit/published/AntInput";
import { AntRadio } from "@/kit/published/AntRadio";
import { AntRadioGroup } from "@/kit/published/AntRadioGroup";
import { AntSelect } from "@/kit/published/AntSelect";
import { Piece, Pieces } from "../Piece";

/** Looks of the controls that no room uses. */
export default function PublishedControls() {
  // Handed over as a one-element array although there are two textboxes, so the second is given no
  // value and has just its placeholder "upto". The setter is passed as it is and therefore must
  // receive the new text as its first argument.
  const [text, setText] = useState("");
  // Holds ids as strings while the options carry numbers: "1" stands for the genset with id 1.
  const [chosen, setChosen] = useState<string[]>(["1"]);
  return (
    <Pieces>
      <Piece name="AntInput, labelled">
        <AntInput
          styleType="custom"
          textbox_with_label={{
            label: ["Fuel level", "in litres"],
            textboxes: [{}, { placeholder: "upto" }],
          }}
          text_value={[text]}
          onChangeFunction={setText}
        />
      </Piece>
      <Piece name="AntSelect: grouped, group">
        <AntSelect
          style={{ width: "100%", margin: "8px 0" }}
          mode="multiple"
          aria-label="Things"
          options_data={{ Gensets: [{ id: 1, name: "125 kVA" }], Tanks: [{ id: 4, name: "Tank 4" }] }}
          value={chosen}
          onChange={setChosen}
        />
        <AntSelect
          type="normal"
          select_button={{
            label: ["Make"],
            select_option: [{ options: [{ value: 1, name: "One" }], show_arrow: true }],
          }}
          select_value={[1]}
        />
      </Piece>
      <Piece name="AntButton: one that adds, rings">
        <AntButton type="add" add_button={{ text: "New Role" }} />
        <AntButton
          type="rounded"
          buttons={[
            { text: "Daily", value: 1, ring_active: true, icon: "file-text" },
            { text: "Monthly", value: 2 },
          ]}
        />
      </Piece>
      <Piece name="AntRadioGroup, as buttons">
        <AntRadioGroup isButtonStyle defaultValue={1}>
          <AntRadio value={1}>Raw</AntRadio>
          <AntRadio value={2}>Average</AntRadio>
        </AntRadioGroup>
      </Piece>
    </Pieces>
  );
}
