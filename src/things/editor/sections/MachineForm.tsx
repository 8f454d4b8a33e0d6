import { Component, useContext } from "react";
import { isEqual, mapValues, pick } from "es-toolkit";
import { isBlank } from "@/data/lenient";
import type { Fields, FormDescription } from "@/data/records";
import { WasStopped } from "@/kit/forms/CheckedField";
import type { FormContext } from "@/kit/forms/context";
import { FormController } from "@/kit/forms/FormController";
import { getLabels, withFigures } from "../../shared/descriptions";
import { FormValuesView } from "../../shared/FormValuesView";
import type { Change } from "../draft/changes";
import { withMachine } from "../draft/machine";

interface Props {
  json: FormDescription;
  /** All of the machine's attributes. */
  values: Fields;
  /** For descriptions whose parts depend on more than the values. */
  formState?: Fields;
  edit_mode: boolean;
  change(change: Change): void;
}

const shown = (value: unknown) => (value === "" || value === null ? undefined : value);

class LiveForm extends Component<Props & { wasStopped: boolean }> {
  private readonly labels = getLabels(this.props.json);
  private readonly names = [...this.labels.keys()];
  private readonly initialValues = mapValues(pick(this.props.values, this.names), shown);
  private readonly description = withFigures(this.props.json);
  private form?: FormContext;

  /** Templates, "Reset" and other forms with the same field change the values, too. */
  override componentDidUpdate(before: Props) {
    const { values, formState } = this.props;
    this.markMissing();
    if (values === before.values && formState === before.formState) return;
    const fields = this.form?.formRef;
    for (const name of this.names) {
      const value = shown(values[name]);
      if (!isEqual(value, shown(fields?.getFieldValue(name)))) fields?.setFieldValue(name, value);
    }
    this.followValues();
  }

  /** A star in the label is all that the platform says of what has to be filled. */
  private markMissing() {
    if (!this.props.wasStopped) return;
    const starred = this.names.filter((name) => this.labels.get(name)?.label.endsWith("*"));
    this.form?.formRef.setFields(
      starred.map((name) => ({ name, errors: isBlank(this.props.values[name]) ? [""] : [] })),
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
export const MachineForm = (props: Props) => (
  <FormValuesView edit_mode={props.edit_mode} json={props.json} values={props.values}>
    <LiveForm key={JSON.stringify(props.json)} {...props} wasStopped={useContext(WasStopped)} />
  </FormValuesView>
);
