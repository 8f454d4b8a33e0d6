import { Component, useContext } from "react";
import { isEqual, mapValues, pick, union } from "es-toolkit";
import type { Fields, FormDescription } from "@/data/records";
import { WasStopped } from "@/kit/forms/CheckedField";
import type { FormContext } from "@/kit/forms/context";
import { FormController } from "@/kit/forms/FormController";
import { getLabels, withFigures } from "../../shared/descriptions";
import { FormValuesView } from "../../shared/FormValuesView";
import type { Change } from "../draft/changes";
import type { ThingDraft } from "../draft/draft";
import { withMachine } from "../draft/machine";
import { missingFields } from "../draft/record";

interface Props {
  json: FormDescription;
  draft: ThingDraft;
  /** For descriptions whose parts depend on more than the values. */
  formState?: Fields;
  edit_mode: boolean;
  change(change: Change): void;
}

const shown = (value: unknown) => (value === "" || value === null ? undefined : value);

interface LiveProps extends Omit<Props, "draft"> {
  /** All of the machine's attributes. */
  values: Fields;
  /** What a save was stopped for. */
  missing: string[];
}

class LiveForm extends Component<LiveProps> {
  private readonly names = [...getLabels(this.props.json).keys()];
  private readonly initialValues = mapValues(pick(this.props.values, this.names), shown);
  private readonly description = withFigures(this.props.json);
  private form?: FormContext;

  /** Templates, "Reset" and other forms with the same field change the values, too. */
  override componentDidUpdate(before: LiveProps) {
    const { values, formState, missing } = this.props;
    if (values !== before.values || formState !== before.formState) {
      const fields = this.form?.formRef;
      for (const name of this.names) {
        const value = shown(values[name]);
        if (!isEqual(value, shown(fields?.getFieldValue(name)))) fields?.setFieldValue(name, value);
      }
      this.followValues();
    }
    if (!isEqual(missing, before.missing)) this.markMissing(before.missing);
  }

  private markMissing(former: string[] = []) {
    const { missing } = this.props;
    this.form?.formRef.setFields(
      union(former, missing).map((name) => ({ name, errors: missing.includes(name) ? [""] : [] })),
    );
  }

  private followValues() {
    const { json, values, formState } = this.props;
    const { state = {} } = json.Form;
    this.form?.setFormState({ ...state, ...formState, ...pick(values, Object.keys(state)) });
  }

  private onForm = (form: FormContext) => {
    this.form = form;
    this.followValues();
    this.markMissing();
  };

  /** Only what was changed is taken; an emptied field is emptied. */
  private onValChange = (changed: Fields | null, all: Fields | null) => {
    const now: Fields = all ?? this.form?.formRef.getFieldsValue() ?? {};
    const values = mapValues(changed ?? now, (_, name) => now[name] ?? "");
    this.props.change((draft) => withMachine(draft, values));
  };

  override render() {
    return (
      <div className="thing-machine-form">
        <FormController
          json={this.description}
          initialValues={this.initialValues}
          getFormContext={this.onForm}
          onValChange={this.onValChange}
        />
      </div>
    );
  }
}

/** One of the forms in which the platform describes a category's machines. */
export function MachineForm({ draft, ...props }: Props) {
  const values = draft.machine;
  const missing = useContext(WasStopped) ? missingFields(draft) : [];
  return (
    <FormValuesView edit_mode={props.edit_mode} json={props.json} values={values}>
      <LiveForm key={JSON.stringify(props.json)} {...props} {...{ values, missing }} />
    </FormValuesView>
  );
}
