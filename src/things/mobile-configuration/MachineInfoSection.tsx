import type { Change } from "../editor/draft/changes";
import type { ThingDraft } from "../editor/draft/draft";
import { handleMachineInfoTemplateChange } from "../editor/draft/machine";
import type { Choices } from "../editor/load";
import { MachineForm } from "../editor/sections/MachineForm";
import { namedChoices } from "../systems/fields";
import { SettingFields } from "../systems/SettingFields";

interface Props {
  thing: ThingDraft;
  choices: Choices;
  change(change: Change): void;
}

const longForm = { form_type: "long" };

export function MachineInfoSection({
  thing,
  choices: { forms, onePageForm, machineTemplates = [] },
  change,
}: Props) {
  const json = onePageForm?.Form ? onePageForm : forms.mandatory;
  const options = [{ value: "custom", label: "Custom" }, ...namedChoices(machineTemplates)];
  return (
    <>
      <h2>Machine info details</h2>
      {thing.fields.is_iot_enabled && machineTemplates.length > 0 && (
        <SettingFields
          edit_mode
          fields={[
            {
              name: "template",
              label: "Select Machine info Template",
              placeholder: "Select template",
              options,
            },
          ]}
          values={{ template: thing.machine_info_template }}
          onChange={({ template }) =>
            change((now) =>
              handleMachineInfoTemplateChange(now, String(template), machineTemplates, {
                ...forms,
                mandatory: json,
              }),
            )
          }
        />
      )}
      {json ? (
        <MachineForm
          edit_mode
          json={json}
          draft={thing}
          formState={thing.fields.is_iot_enabled && json.Form.state?.["form_type"] ? longForm : undefined}
          change={change}
        />
      ) : (
        <p className="thing-hint">No Data is Available</p>
      )}
    </>
  );
}
