import type { PlanDetails } from "@/data/access";
import type { Thing } from "@/data/records";
import { FormCheckboxGroup } from "@/kit/forms/report-fields/FormCheckboxGroup";
import { FormDateRangePicker } from "@/kit/forms/report-fields/FormDateRangePicker";
import { FormParameterCheckboxGrid } from "@/kit/forms/report-fields/FormParameterCheckboxGrid";
import { FormRadioGroup } from "@/kit/forms/report-fields/FormRadioGroup";
import { FormSearchSelect } from "@/kit/forms/report-fields/FormSearchSelect";
import { type FormDescription, offeredParameters, type ReportFormValues } from "./report-form";

/* The fields that `CustomReportForm` and `ReportGenerateForm` share. */

export interface FieldProps {
  formData: FormDescription;
  all_things_list: readonly Thing[];
  plan_description?: Pick<PlanDetails, "maximum_pre_defined_report_time_aggr_allowed">;
  values: ReportFormValues;
  onChange(changes: Partial<ReportFormValues>): void;
}

/** The choices of one entry of the description. */
export const choicesOf = ({ data }: { data: { options: { name: string; value?: string | number }[] } }) => ({
  options: data.options.map(({ name, value }) => ({ name, value: String(value) })),
});

export const DataTypeFields = ({ formData, values: { data_type, interval_data }, onChange }: FieldProps) => (
  <>
    <FormRadioGroup
      id="data_type"
      label="Data Type"
      type="Data Type"
      data={choicesOf(formData.reportTypeRadioData)}
      value={data_type}
      onChange={({ target }) => onChange({ data_type: target.value as string })}
    />
    <FormSearchSelect
      id="interval_select"
      label="Select Interval"
      type="Interval"
      data={choicesOf(formData.avgIntervalSelectData)}
      disabled={data_type !== "average" && data_type !== "snapshot"}
      value={interval_data}
      onChange={(chosen) => onChange({ interval_data: String(chosen) })}
    />
  </>
);

export const ViewTypeField = ({ formData, values, onChange }: FieldProps) => (
  <FormCheckboxGroup
    id="data_view_type"
    label="Data View Type"
    type="Data View Type"
    validation_type="array"
    data={choicesOf(formData.viewTypeCheckboxData)}
    disabled={values.data_type === "cumulative"}
    value={values.view_type_value}
    onChange={(view_type_value) => onChange({ view_type_value })}
  />
);

/** Picks whole days. */
export function TimeIntervalField(props: FieldProps & { checksAtOnce?: boolean }) {
  const { formData, plan_description, values, onChange, checksAtOnce } = props;
  const { disabledDate: _, ...config } = formData.rangePicker.config;
  const { from_time, upto_time } = values;
  return (
    <FormDateRangePicker
      id="time_interval"
      label="Time Interval"
      type="Time Interval"
      validation_type="array"
      required
      checksAtOnce={checksAtOnce}
      config={config}
      plan_description={plan_description}
      value={from_time && upto_time ? [from_time, upto_time] : undefined}
      onChange={(range) => onChange({ from_time: range?.[0], upto_time: range?.[1] })}
    />
  );
}

export function ParameterFields({ formData, all_things_list, values, onChange }: FieldProps) {
  const options = offeredParameters(all_things_list, values).map(({ key, name = key }) => ({ key, name }));
  return (
    <>
      <FormParameterCheckboxGrid
        id="parameters"
        label="Parameters"
        type="Parameters"
        data={{ options }}
        value={values.params_selected}
        select_all_check={values.params_selected.length === options.length}
        selectAllParam={(isTicked) =>
          onChange({ params_selected: isTicked ? options.map(({ key }) => key) : [] })
        }
        onChange={(params_selected) => onChange({ params_selected })}
      />
      {formData.convertionTypeRadioData.config.show && (
        <FormRadioGroup
          id="conversion_type"
          label="Conversion Type"
          type="Conversion Type"
          data={choicesOf(formData.convertionTypeRadioData)}
          value={values.convertion_value}
          onChange={({ target }) => onChange({ convertion_value: target.value as string })}
        />
      )}
    </>
  );
}
