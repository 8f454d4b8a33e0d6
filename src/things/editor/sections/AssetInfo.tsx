import type { Change } from "../draft/changes";
import type { ThingDraft } from "../draft/draft";
import { handleMachineInfoTemplateChange } from "../draft/machine";
import { choicesOf, ViewEditSelect } from "../fields";
import type { Choices } from "../load";
import { MachineForm } from "./MachineForm";

interface Props {
  draft: ThingDraft;
  choices: Choices;
  edit_mode: boolean;
  change(change: Change): void;
}

export function AssetInfo({ draft, choices: { forms, machineTemplates = [] }, edit_mode, change }: Props) {
  const names = (draft.mode === "quick" ? (["quick"] as const) : (["mandatory", "basic"] as const)).filter(
    (name) => forms[name],
  );
  if (names.length === 0 && machineTemplates.length === 0)
    return <p className="thing-hint">No Data is Available</p>;
  return (
    <>
      {machineTemplates.length > 0 && (
        <div className="thing-fields">
          <ViewEditSelect
            edit_mode={edit_mode}
            label="Machine Info Template"
            value={draft.machine_info_template ?? "custom"}
            options={[{ value: "custom", label: "Custom" }, ...choicesOf(machineTemplates)]}
            onChange={(id = "custom") =>
              change((now) => handleMachineInfoTemplateChange(now, id, machineTemplates, forms))
            }
          />
        </div>
      )}
      {names.map((name) => (
        <MachineForm key={name} json={forms[name]!} {...{ draft, edit_mode, change }} />
      ))}
    </>
  );
}
