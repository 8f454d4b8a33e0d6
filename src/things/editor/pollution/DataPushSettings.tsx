import { memo } from "react";
import { listOf } from "@/data/lenient";
import { type BoardDataPush, type CpcbDataPush, ThingCategoryId } from "@/data/records";
import { notifyUser } from "@/kit/feedback/notify-user";
import { parameterName } from "../../shared/catalogue";
import { getViewValue } from "../../shared/ViewEditField";
import { measuredKeys } from "../draft/station";
import { FileButton, ViewEditSelect, ViewEditSwitch, ViewEditText } from "../fields";
import * as lists from "./data-push-fields";
import type { StationProps } from "./station-props";

const flags = [
  ["push_data", "Push Data"],
  ["data_published", "Data Published"],
  ["send_alerts", "Send Alerts"],
] as const;

const ids = [
  ["industry_id", "Industry ID"],
  ["station_id", "Station ID"],
] as const;

function Cpcb({ station: { cpcb, analysers }, edit_mode, onChange }: StationProps) {
  const set = (values: CpcbDataPush) => onChange((now) => ({ ...now, cpcb: { ...now.cpcb, ...values } }));
  const setAnalyser = (index: number, cpcb_id: string) =>
    analysers[index]?.serial_no
      ? onChange((now) => ({
          ...now,
          analysers: now.analysers.map((one, at) => (at === index ? { ...one, cpcb_id } : one)),
        }))
      : notifyUser("error", "Please Enter Analyser Serial No in asset info");
  return (
    <div className="thing-editor-block">
      <h3>CPCB</h3>
      <div className="thing-fields">
        {flags.map(([name, label]) => (
          <ViewEditSwitch
            key={name}
            {...{ edit_mode, label }}
            value={Number(cpcb[name]) === 1}
            onChange={(isOn) => set({ [name]: isOn })}
          />
        ))}
        {ids.map(([name, label]) => (
          <ViewEditText
            key={name}
            {...{ edit_mode, label }}
            placeholder={`Enter ${label}`}
            value={cpcb[name]}
            onChange={(text) => set({ [name]: text })}
          />
        ))}
        {analysers.map(({ cpcb_id }, index) => (
          <ViewEditText
            key={index}
            edit_mode={edit_mode}
            label={`Analyzer ${index + 1} ID`}
            placeholder="Enter Analyzer ID"
            value={cpcb_id}
            onChange={(id) => setAnalyser(index, id)}
          />
        ))}
      </div>
    </div>
  );
}

function Board({
  target,
  station,
  catalogue,
  edit_mode,
  onChange,
}: StationProps & { target: "spcb" | "wrd" }) {
  const record = station[target];
  const isState = target === "spcb";
  const set = (values: BoardDataPush) =>
    onChange((now) => ({ ...now, [target]: { ...now[target], ...values } }));
  const field = (name: string, label: string) => ({
    edit_mode,
    label,
    value: record[name],
    onChange: (value: unknown) => set({ [name]: value }),
  });

  async function readKey(name: string, file?: File) {
    if (!file || !lists.isKeyFile(file)) return;
    const text = await file.text().catch(() => undefined);
    if (text === undefined) notifyUser("error", `${file.name} could not be read.`);
    else set({ [name]: text });
  }

  const keyField = (name: string, label: string) => (
    <div key={name} className="thing-field">
      <span className="thing-field-label">{label}</span>
      <div className="thing-editor-row">
        <span className="thing-field-value">{getViewValue({ type: "secret", value: record[name] })}</span>
        {edit_mode && <FileButton onChoose={([file]) => readKey(name, file)}>Upload File</FileButton>}
      </div>
    </div>
  );

  const details = listOf(record.parameter_details);
  function parameterRow(name: string) {
    const own = details.find((detail) => detail.name === name);
    const onParamDetailsChange = (key: string, text: string) => {
      const changed = { ...own, name, [key]: text };
      set({
        parameter_details: own ? details.map((one) => (one === own ? changed : one)) : [...details, changed],
      });
    };
    return (
      <fieldset key={name}>
        <legend>{parameterName(catalogue, name)}</legend>
        <div className="thing-fields">
          {lists.parameterFieldsOf(record.server_type).map(([key, label]) => (
            <ViewEditText
              key={key}
              {...{ edit_mode, label }}
              placeholder={`Enter ${label}`}
              value={own?.[key]}
              onChange={(text) => onParamDetailsChange(key, text)}
            />
          ))}
        </div>
      </fieldset>
    );
  }

  const isOn = Number(record.server_type) > 0;
  return (
    <div className="thing-editor-block">
      <h3>{target.toUpperCase()}</h3>
      <div className="thing-fields">
        <ViewEditSelect
          {...field("server_type", "Protocol")}
          placeholder="Select Protocol"
          options={isState ? lists.spcb_protocol_list : lists.wrd_protocols}
        />
        <ViewEditSelect
          {...field("data_push_medium", "Data Push Medium")}
          placeholder="Select Medium"
          options={isState ? lists.spcb_data_push_medium : lists.wrd_data_push_medium}
        />
        {isOn &&
          lists.boardFields.map(([name, label, kind]) =>
            kind === "key" ? (
              keyField(name, label)
            ) : (
              <ViewEditText key={name} {...field(name, label)} type={kind} placeholder={`Enter ${label}`} />
            ),
          )}
      </div>
      {isOn && isState && measuredKeys(station).map(parameterRow)}
    </div>
  );
}

/** How the platform hands a thing's data on to the authorities. Keys and tokens are never printed. */
export const DataPushSettings = memo(function DataPushSettings(props: StationProps) {
  if (props.category === ThingCategoryId.flowMeter) return <Board {...props} target="wrd" />;
  return (
    <>
      <Cpcb {...props} />
      <Board {...props} target="spcb" />
    </>
  );
});
