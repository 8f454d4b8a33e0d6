import { memo, useState } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { listOf } from "@/data/lenient";
import type { CalibrationEntry, CalibrationFile } from "@/data/records";
import { isWebAddress } from "@/data/web-address";
import { AntButton } from "@/kit/controls/AntButton";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { onFirstPress } from "@/kit/controls/first-press";
import { Checkbox } from "@/kit/controls/plain";
import { notifyUser } from "@/kit/feedback/notify-user";
import { parameterName } from "../../shared/catalogue";
import { calibratedGases, measuredKeys, withCalibration, ZERO } from "../draft/station";
import { FileButton, ViewEditDate, ViewEditText } from "../fields";
import { uploadCalibrationDocuments } from "./documents";
import type { StationProps, Uploading } from "./station-props";

const allowed_params = new Set(
  "so2 no2 sox nox co co2 cl2 hc hcl hf nh3 no o2 thc hg toc o3 tnx tvoc hcho h2s ch4".split(" "),
);

interface DocumentsProps extends Uploading {
  label: string;
  files: Partial<CalibrationFile>[];
  multiple?: boolean;
  edit_mode: boolean;
  onAdd(files: CalibrationFile[]): void;
  onRemove(link: string): void;
}

function Documents({ label, files, multiple, edit_mode, whileUploading, onAdd, onRemove }: DocumentsProps) {
  const [isBusy, setBusy] = useState(false);
  async function upload(chosen: File[]) {
    setBusy(true);
    const stored = await whileUploading(uploadCalibrationDocuments(chosen));
    setBusy(false);
    if (stored.length > 0) onAdd(stored);
  }
  const stored = files.filter(({ link }) => link);
  return (
    <div className="thing-field">
      <span className="thing-field-label">{label}</span>
      {stored.map(({ name, link = "" }) => (
        <div key={link} className="thing-editor-row">
          {isWebAddress(link) ? (
            <OutsideLink href={link}>
              <DownloadOutlined aria-hidden /> {name}
            </OutsideLink>
          ) : (
            <span>{name}</span>
          )}
          {edit_mode && (
            <AntButton
              type="text"
              icon={<DeleteOutlined />}
              aria-label={`Delete ${name}`}
              onClick={onFirstPress(() => onRemove(link))}
            />
          )}
        </div>
      ))}
      {edit_mode && (
        <FileButton multiple={multiple} loading={isBusy} onChoose={upload}>
          Upload File
        </FileButton>
      )}
      {!edit_mode && stored.length === 0 && <span className="thing-field-value">-</span>}
    </div>
  );
}

interface CylinderProps extends StationProps, Uploading {
  gas: string;
}

function Cylinder({ gas, station, catalogue, edit_mode, whileUploading, onChange }: CylinderProps) {
  const entry = station.calibration[gas] ?? {};
  // An upload may end after its gas was unticked.
  const update = (change: (now: CalibrationEntry) => CalibrationEntry) =>
    onChange((now) => {
      const own = now.calibration[gas] ?? (gas === ZERO && calibratedGases(now).length > 0 ? {} : undefined);
      return own ? { ...now, calibration: { ...now.calibration, [gas]: { ...own, ...change(own) } } } : now;
    });
  const field = (name: string, label: string, placeholder?: string) => ({
    ...{ edit_mode, label, placeholder },
    value: entry[name],
    onChange: (value: unknown) => update(() => ({ [name]: value })),
  });
  const setSeconds = (typed: string) => {
    if (Number(typed) < 0 || Number(typed) >= 60) notifyUser("error", "Please Enter Value Between 0 and 60");
    else update(() => ({ check_duration_sec: typed }));
  };
  return (
    <div className="thing-editor-block">
      <h4>{gas === ZERO ? "Zero" : parameterName(catalogue, gas)}</h4>
      <fieldset>
        <legend>Cylinder Check Duration</legend>
        <div className="thing-fields in-pairs">
          <ViewEditText type="whole" {...field("check_duration_min", "MM", "Minutes")} />
          <ViewEditText
            type="whole"
            {...field("check_duration_sec", "SS", "Seconds")}
            onChange={setSeconds}
          />
        </div>
      </fieldset>
      <div className="thing-fields">
        <ViewEditText
          type="whole"
          {...field("cyl_channel_no", "Cylinder Channel No.", "Enter Channel No.")}
        />
        <ViewEditText
          type="number"
          {...field("cyl_conc_in_ppm", "Cylinder Concentration (ppm)", "Enter Concentration")}
        />
        <ViewEditText type="number" {...field("cyl_conc_factor", "Concentration Factor", "Enter Factor")} />
        <ViewEditText {...field("cyl_no", "Cylinder No.", "Enter No.")} />
        <ViewEditDate {...field("cyl_due", "Cylinder Due Date")} />
        <ViewEditText {...field("cyl_supl_by", "Cylinder Supplied by", "Enter Supplier")} />
        <Documents
          label="Cylinder Certificate"
          {...{ edit_mode, whileUploading }}
          files={listOf([entry.cyl_cert])}
          onAdd={([cyl_cert]) => update(() => ({ cyl_cert }))}
          onRemove={() => update(() => ({ cyl_cert: {} }))}
        />
        <Documents
          label="Other Documents"
          {...{ edit_mode, whileUploading }}
          multiple
          files={listOf(entry.docs)}
          onAdd={(files) => update(({ docs }) => ({ docs: [...listOf(docs), ...files] }))}
          onRemove={(link) =>
            update(({ docs }) => ({ docs: listOf(docs).filter((one) => one.link !== link) }))
          }
        />
      </div>
    </div>
  );
}

/** The gases that are checked against cylinders, and the cylinder of each. */
export const CalibrationSettings = memo(function CalibrationSettings(props: StationProps & Uploading) {
  const { station, catalogue, edit_mode, onChange } = props;
  const measured = measuredKeys(station);
  if (measured.length === 0)
    return <p className="thing-hint">Please Select Parameters in Analyser details</p>;
  const ticked = calibratedGases(station);
  return (
    <>
      <h3>Select Parameter for calibration</h3>
      <ul className="thing-parameters">
        {measured
          .filter((gas) => allowed_params.has(gas))
          .map((gas) => (
            <li key={gas}>
              <Checkbox
                checked={ticked.includes(gas)}
                onChange={({ target }) =>
                  edit_mode && onChange((now) => withCalibration(now, gas, target.checked))
                }
              >
                {parameterName(catalogue, gas)}
              </Checkbox>
            </li>
          ))}
      </ul>
      {ticked.length > 0 && [...ticked, ZERO].map((gas) => <Cylinder key={gas} {...props} gas={gas} />)}
    </>
  );
});
