import { templateDataOf } from "../../shared/machine-info";
import { type Change, withMachineInfo } from "../draft/changes";
import type { ThingDraft } from "../draft/draft";
import { choicesOf, SelectField } from "../fields";
import type { Choices } from "../load";
import { fieldNamesOf } from "../machine-forms";
import { MachineForm } from "./MachineForm";

interface Props {
  draft: ThingDraft;
  choices: Choices;
  edit_mode: boolean;
  change(change: Change): void;
}

export function AssetInfo({ draft, choices: { forms, machineTemplates }, edit_mode, change }: Props) {
  const handleMachineInfoTemplateChange = (id = "custom") => {
    const values = templateDataOf(machineTemplates.find((template) => String(template.id) === id));
    change((now) => withMachineInfo(now, id, values, fieldNamesOf(forms)));
  };
  const names = (draft.mode === "quick" ? (["quick"] as const) : (["mandatory", "basic"] as const)).filter(
    (name) => forms[name],
  );
  if (names.length === 0 && machineTemplates.length === 0)
    return <p className="thing-hint">No Data is Available</p>;
  return (
    <>
      {machineTemplates.length > 0 && (
        <div className="thing-fields">
          <SelectField
            edit_mode={edit_mode}
            label="Machine Info Template"
            value={draft.machine_info_template ?? "custom"}
            options={[{ value: "custom", label: "Custom" }, ...choicesOf(machineTemplates)]}
            onChange={handleMachineInfoTemplateChange}
          />
        </div>
      )}
      {names.map((name) => (
        <MachineForm
          key={name}
          json={forms[name]!}
          values={draft.machine}
          edit_mode={edit_mode}
          change={change}
        />
      ))}
    </>
  );
}
