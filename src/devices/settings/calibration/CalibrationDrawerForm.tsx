import { Component } from "react";
import { mapValues } from "es-toolkit";
import { changesTo } from "@/data/edits";
import type { Outcome } from "@/data/requests/outcome";
import type { CalibrationRecord } from "@/data/socket";
import { AntSelect } from "@/kit/controls/AntSelect";
import { NumberInput } from "@/kit/controls/NumberInput";
import { searchByLabel } from "@/kit/controls/options";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { type CalibrationChange, isCalibrationValue } from "./calibrations";
import { fieldsOf, firstRecordOf, freeSensors, sensorName } from "./sensors";

interface Props {
  calibrations: Record<string, CalibrationRecord>;
  /** Without it a parameter is added. */
  edited?: string;
  save(change: CalibrationChange): Promise<Outcome<unknown>>;
  onClose(): void;
}

interface State {
  key?: string;
  typed: CalibrationRecord;
}

/** Changes one parameter's record, and nothing before it is saved. */
export class CalibrationDrawerForm extends Component<Props, State> {
  override state: State = { key: this.props.edited, typed: {} };

  /** Somebody else may delete it meanwhile. */
  private readonly opened = this.props.calibrations[this.props.edited ?? ""];

  private recordOf(key: string, typed = this.state.typed): CalibrationRecord {
    return { ...(this.props.calibrations[key] ?? this.opened ?? firstRecordOf(key)), ...typed };
  }

  private type(key: string, field: string, text: string) {
    this.setState(({ typed }) => ({ typed: changesTo(this.recordOf(key, {}), { ...typed, [field]: text }) }));
  }

  private readonly submit = () => {
    const { key = "", typed } = this.state;
    return this.props.save({
      key,
      record: this.recordOf(
        key,
        mapValues(typed, (text = "") => text.trim()),
      ),
    });
  };

  override render() {
    const { calibrations, edited, onClose } = this.props;
    const { key } = this.state;
    const fields = fieldsOf(key ?? "");
    const record = this.recordOf(key ?? "");
    const wrong = fields.filter((field) => !isCalibrationValue(record[field.key]));
    return (
      <FormDrawer
        title={edited ? "Edit Calibration" : "Add Calibration"}
        okText="Save"
        okDisabled={!key || wrong.length > 0}
        submit={this.submit}
        doneText="Calibration saved successfully!"
        onClose={onClose}
      >
        <FieldGrid>
          <Field label="Parameter Name" isWide>
            <AntSelect
              showSearch={searchByLabel}
              placeholder="Select a parameter"
              disabled={Boolean(edited)}
              value={key}
              options={freeSensors(Object.keys(calibrations))}
              labelRender={({ value }) => sensorName(String(value))}
              onChange={(chosen: string) => this.setState({ key: chosen, typed: {} })}
            />
          </Field>
          {fields.map((field) => (
            <Field
              key={field.key}
              label={field.label}
              error={wrong.includes(field) ? "Please enter a valid number" : undefined}
            >
              <NumberInput
                placeholder={field.label}
                status={wrong.includes(field) ? "error" : undefined}
                value={record[field.key] ?? ""}
                onChange={(text) => this.type(key ?? "", field.key, text)}
              />
            </Field>
          ))}
        </FieldGrid>
      </FormDrawer>
    );
  }
}
