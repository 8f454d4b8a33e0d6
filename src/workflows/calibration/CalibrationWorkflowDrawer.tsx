import { useState } from "react";
import { createService } from "@/data/endpoints/services";
import type { Thing } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { Select } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { analysersOf, gasesOf, parameterNames } from "./rows";

interface Props {
  client_id: number;
  things: readonly Thing[];
  onDone(): void;
  onClose(): void;
}

interface Choice {
  entity_id?: number;
  type?: string;
  /** Its position: some have no serial number, and others share one. */
  analyser?: number;
  gas?: string;
}

const searchable = { allowClear: true, showSearch: searchByLabel };
const types = [
  { value: "zero", label: "Zero" },
  { value: "span", label: "Span" },
];

/** Raises a calibration; it is started from its details. */
export function CalibrationWorkflowDrawer({ client_id, things, ...drawer }: Props) {
  const [choice, setChoice] = useState<Choice>({});
  const choose = (change: Choice) => setChoice({ ...choice, ...change });
  const { entity_id, type, analyser, gas } = choice;
  const thing = things.find(({ id }) => id === entity_id);
  const analysers = analysersOf(thing);
  const part = analyser === undefined ? undefined : analysers[analyser];
  const gases = gasesOf(part);
  const raise = () =>
    outcomeOf(
      createService(client_id, {
        entity_id: entity_id!,
        data: { type, analyzer_sl_no: part?.serial_no, gas },
        priority: "high",
        type: "calibration",
      }),
    );
  return (
    <FormDrawer
      {...drawer}
      title="Calibration Workflow"
      width={476}
      okText="Add Calibration"
      doneText="Calibration added successfully!"
      okDisabled={!entity_id || !type || !gas}
      submit={raise}
    >
      <Field label="Thing">
        <Select
          {...searchable}
          placeholder="Select Thing"
          options={namedApart(things)}
          value={entity_id}
          onChange={(id) => choose({ entity_id: id, analyser: undefined, gas: undefined })}
        />
      </Field>
      <Field label="Calibration Type">
        <Select
          {...searchable}
          placeholder="Select Calibration Type"
          options={types}
          value={type}
          onChange={(chosen) => choose({ type: chosen, analyser: undefined, gas: undefined })}
        />
      </Field>
      <Field label="Analyzer">
        <Select
          {...searchable}
          placeholder="Select Analyzer"
          notFoundContent={thing && "This thing has no analyzer."}
          options={analysers.map((one, value) => ({
            value,
            label: (one.serial_no ?? "") + (gasesOf(one).length > 0 ? `(${gasesOf(one).join(", ")})` : ""),
          }))}
          value={analyser}
          onChange={(position) => choose({ analyser: position, gas: undefined })}
        />
      </Field>
      <Field label="Parameter">
        <Select
          {...searchable}
          placeholder="Select Parameter"
          options={gases.map((key) => ({ value: key, label: parameterNames(thing, [key])[0] ?? key }))}
          value={gas}
          onChange={(key) => choose({ gas: key })}
        />
      </Field>
    </FormDrawer>
  );
}
