import { memo } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { difference } from "es-toolkit";
import { ThingCategoryId } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { onFirstPress } from "@/kit/controls/first-press";
import { type ByGroup, listCheckedParams, parameterName } from "../../shared/catalogue";
import { type Analyser, emptyAnalyser, measuredKeys } from "../draft/station";
import { ViewEditMultiSelect, ViewEditSelect, ViewEditText } from "../fields";
import type { StationProps } from "./station-props";

const texts = [
  ["vendor", "Vendor:", "Enter Vendor"],
  ["make", "Make:", "Enter Make"],
  ["model", "Model:", "Enter Model"],
  ["certification", "Certification:", "Enter Certification"],
  ["serial_no", "Serial No:", "Enter Serial No."],
] as const;

const anayser_status = [
  { value: "U", label: "Usable" },
  { value: "M", label: "Maintenance" },
  { value: "F", label: "Faulty" },
  { value: "C", label: "Calibration" },
];

/** A station's camera and analysers. No parameter is measured by two of them. */
export const PollutionAnalyserDetails = memo(function PollutionAnalyserDetails(
  props: StationProps & { selection: ByGroup<string[]> },
) {
  const { station, catalogue, edit_mode, onChange } = props;
  const { analysers } = station;
  const free = difference(listCheckedParams(props.selection), measuredKeys(station));
  const change = (edit: (analysers: Analyser[]) => Analyser[]) =>
    onChange((now) => ({ ...now, analysers: edit(now.analysers) }));

  function fieldsOf(analyser: Analyser, index: number) {
    const update = (values: (now: Analyser) => Partial<Analyser>) =>
      change((all) => all.map((one, at) => (at === index ? { ...one, ...values(one) } : one)));
    const set = (values: Partial<Analyser>) => update(() => values);
    // A parameter that isn't recorded just now still knows its analyser.
    const setMeasured = (chosen: string[]) =>
      update(({ parameters_measured: all }) => ({
        parameters_measured: [...chosen, ...difference(all, analyser.parameters_measured)],
      }));
    return (
      <div className="thing-fields">
        {texts.map(([name, label, placeholder]) => (
          <ViewEditText
            key={name}
            {...{ edit_mode, label, placeholder }}
            value={analyser[name]}
            onChange={(text) => set({ [name]: text })}
          />
        ))}
        <ViewEditSelect
          edit_mode={edit_mode}
          label="Analyser status:"
          placeholder="Select Analyser status"
          value={analyser.status_flag}
          options={anayser_status}
          onChange={(status_flag) => set({ status_flag })}
        />
        <ViewEditMultiSelect
          edit_mode={edit_mode}
          label="Parameters:"
          placeholder="Select Parameters"
          value={analyser.parameters_measured}
          options={[...free, ...analyser.parameters_measured].map((value) => ({
            value,
            label: parameterName(catalogue, value),
          }))}
          onChange={setMeasured}
        />
      </div>
    );
  }

  return (
    <>
      {props.category === ThingCategoryId.eqmsStation && (
        <div className="thing-fields">
          <ViewEditText
            edit_mode={edit_mode}
            label="Camera ID:"
            placeholder="Enter Camera ID"
            value={station.camera_id}
            onChange={(camera_id) => onChange((now) => ({ ...now, camera_id }))}
          />
        </div>
      )}
      <h3>Parts info</h3>
      {analysers.map((analyser, index) => (
        <div key={index} className="thing-editor-block">
          <div className="thing-editor-row">
            <h4>Analyzer {index + 1}</h4>
            {edit_mode && analysers.length > 1 && (
              <AntButton
                type="text"
                icon={<DeleteOutlined />}
                aria-label={`Remove Analyzer ${index + 1}`}
                onClick={onFirstPress(() => change((all) => all.filter((_, at) => at !== index)))}
              />
            )}
          </div>
          {fieldsOf(analyser, index)}
        </div>
      ))}
      {edit_mode && (
        <AntButton onClick={() => change((all) => [...all, emptyAnalyser()])}>+ Add Analyzer</AntButton>
      )}
    </>
  );
});
