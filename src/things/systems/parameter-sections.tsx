import { useState } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import type { ProtocolForms } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { onFirstPress } from "@/kit/controls/first-press";
import { Asked } from "@/kit/feedback/Asked";
import { type Group, parameterName } from "../shared/catalogue";
import { ParameterAssignList } from "../shared/ParameterAssignList";
import { unassignedKeys } from "../shared/systems";
import type { SectionProps } from "./editor-props";
import { withoutParameter, withParameters, withParameterValues, withSettings } from "./edits";
import { dataHandlingForm, paramConfigForm } from "./fields";
import { ParameterRows } from "./ParameterRows";
import { ProtocolForm } from "./ProtocolForm";
import { ScaleDialog } from "./ScaleDialog";
import { SettingFields } from "./SettingFields";

const none = {};

/** The parameters of one group that the system reads, and where it finds each. */
export function AssignedParameters({ group, ...props }: SectionProps & { group: Group }) {
  const { setup, system, number, catalogue, edit_mode, mayModify, source, onChange } = props;
  const [scaled, showScale] = useState<string>();
  const free = new Set(unassignedKeys(setup, catalogue)[group]);
  const protocol = String(system.protocol_config["protocol"] ?? "");
  const valuesOf = (key: string) => system.param_values[group][key] ?? none;

  const actions = (key: string) => (
    <>
      {group === "general" && (
        <AntButton type="link" onClick={() => showScale(key)}>
          Scale
        </AntButton>
      )}
      {edit_mode && (
        <AntButton
          type="text"
          icon={<DeleteOutlined aria-hidden />}
          aria-label={`Remove ${parameterName(catalogue, key)}`}
          onClick={onFirstPress(() =>
            onChange((now) => withoutParameter(now, number, group, key, catalogue)),
          )}
        />
      )}
    </>
  );

  const rows = (forms: ProtocolForms) => {
    const json = forms[`${group}_config`];
    return (
      <ParameterRows keys={system.assigned[group]} catalogue={catalogue} actions={actions}>
        {(key) =>
          json?.Form && (
            <ProtocolForm
              json={json}
              heading={forms[`${group}_config_heading`]}
              values={valuesOf(key)}
              edit_mode={edit_mode}
              mayModify={mayModify}
              onChange={(changed) => onChange((now) => withParameterValues(now, number, group, key, changed))}
            />
          )
        }
      </ParameterRows>
    );
  };

  return (
    <>
      {edit_mode && (
        <ParameterAssignList
          unassigned={catalogue[group].filter(({ destination_key }) => free.has(destination_key))}
          count={system.assigned[group].length}
          total={catalogue[group].length}
          addParam={(keys) => onChange((now) => withParameters(now, number, group, keys, catalogue))}
        />
      )}
      {protocol ? (
        <Asked key={protocol} question={protocol} ask={() => source.protocol(protocol)}>
          {rows}
        </Asked>
      ) : (
        rows(none)
      )}
      {scaled && <ScaleDialog values={valuesOf(scaled)} onClose={() => showScale(undefined)} />}
    </>
  );
}

/** Units, limits and what is sent in place of a bad reading. */
export function ParameterSettings({
  setup,
  system,
  catalogue,
  edit_mode,
  mayModify,
  onChange,
}: SectionProps) {
  const [tab, choose] = useState("General");
  const valuesOf = (key: string) => {
    const unit = catalogue.byKey.get(key)?.default_unit;
    return { source_unit: unit, destination_unit: unit, ...setup.settings[key] };
  };
  return (
    <>
      <AntSegmented
        aria-label="Kind of settings"
        options={["General", "Data Handling"]}
        value={tab}
        onChange={choose}
      />
      <ParameterRows keys={system.assigned.general} catalogue={catalogue}>
        {(key) => (
          <SettingFields
            fields={tab === "General" ? paramConfigForm : dataHandlingForm}
            values={valuesOf(key)}
            edit_mode={edit_mode}
            isLocked={!mayModify}
            onChange={(changed) => onChange((now) => withSettings(now, key, changed))}
          />
        )}
      </ParameterRows>
    </>
  );
}
