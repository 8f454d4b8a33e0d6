import { type Change, withMachineInfo } from "../editor/draft/changes";
import type { ThingDraft } from "../editor/draft/draft";
import type { Choices } from "../editor/load";
import { fieldNamesOf } from "../editor/machine-forms";
import { MachineForm } from "../editor/sections/MachineForm";
import { templateDataOf } from "../shared/machine-info";
import { namedChoices } from "../systems/fields";
import { SettingFields } from "../systems/SettingFields";

interface Props {
  thing: ThingDraft;
  choices: Choices;
  change(change: Change): void;
}

export function MachineInfoSection({ thing, choices: { forms, machineTemplates }, change }: Props) {
  const handleMachineInfoTemplateChange = (id: string) => {
    const values = templateDataOf(machineTemplates.find((template) => String(template.id) === id));
    change((now) => withMachineInfo(now, id, values, fieldNamesOf(forms)));
  };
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
          onChange={({ template }) => handleMachineInfoTemplateChange(String(template))}
        />
      )}
      {[forms.mandatory, forms.basic, forms.advanced].map(
        (json, index) =>
          json && <MachineForm key={index} edit_mode json={json} values={thing.machine} change={change} />,
      )}
    </>
  );
}
