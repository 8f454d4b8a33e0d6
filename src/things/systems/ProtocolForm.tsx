import { useEffect, useId, useMemo, useRef, useState } from "react";
import { isEqual } from "es-toolkit";
import type { Fields, FormDescription } from "@/data/records";
import type { FormContext } from "@/kit/forms/context";
import { FormController } from "@/kit/forms/FormController";
import { getLabels, removeDisabledFromJson, withFigures } from "../shared/descriptions";
import { FormValuesView } from "../shared/FormValuesView";
import { protocolOptions, withHeadings } from "./fields";

interface Props {
  json: FormDescription;
  heading?: FormDescription;
  values: Fields;
  edit_mode: boolean;
  mayModify: boolean;
  onChange(changed: Fields): void;
}

/** A form that the platform describes for a protocol. It follows `values`, also when a template or a reset changes them. */
export function ProtocolForm({ json, heading, values, edit_mode, mayModify, onChange }: Props) {
  const name = useId();
  const form = useRef<FormContext>(undefined);
  const [initialValues] = useState(values);
  const description = useMemo(() => {
    const { Form } = withFigures(withHeadings(mayModify ? removeDisabledFromJson(json) : json, heading));
    // Many rows stand on one page: their fields need ids of their own.
    return {
      Form: { ...Form, props: { ...Form.props, name, layout: "vertical", className: "system-fields" } },
    };
  }, [json, heading, mayModify, name]);

  useEffect(() => {
    if (!edit_mode || !form.current) return;
    const { formRef, setFormState } = form.current;
    for (const field of getLabels(description).keys()) {
      if (!isEqual(formRef.getFieldValue(field), values[field])) formRef.setFieldValue(field, values[field]);
    }
    setFormState({ ...values, advanced: Array.isArray(values["chunks"]) });
  }, [description, values, edit_mode]);

  return (
    <FormValuesView
      edit_mode={edit_mode}
      json={description}
      values={values}
      options={protocolOptions}
      className="system-fields"
    >
      <FormController
        json={description}
        initialValues={initialValues}
        options={protocolOptions}
        getFormContext={(context) => (form.current = context)}
        onValChange={(changed, all) => {
          // Of a list, a change names only the entry that was touched.
          if (changed)
            onChange(Object.fromEntries(Object.keys(changed).map((field) => [field, all?.[field]])));
        }}
      />
    </FormValuesView>
  );
}
