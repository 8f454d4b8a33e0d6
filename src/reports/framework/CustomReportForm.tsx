import { useState } from "react";
import { rangeNow } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { AntModal } from "@/kit/controls/AntModal";
import { reportSelectDefaults } from "@/kit/defaults/report-select-defaults";
import { FormCategoryTree } from "@/kit/forms/report-fields/FormCategoryTree";
import { FormSearchSelect } from "@/kit/forms/report-fields/FormSearchSelect";
import type { ChooserProps } from "./definition";
import {
  changeValues,
  hasRange,
  recordOfValues,
  type ReportFormRecord,
  type ReportFormValues,
  usualValues,
} from "./report-form";
import {
  choicesOf,
  DataTypeFields,
  type FieldProps,
  ParameterFields,
  TimeIntervalField,
  ViewTypeField,
} from "./report-form-fields";
import { useOpenings } from "./use-openings";
import "./report-form.css";

interface Props extends Partial<ReportFormValues>, Pick<FieldProps, "all_things_list" | "plan_description"> {
  edit_form_data: boolean;
  /** "template" asks only for things and days. */
  view_from?: string;
  formData?: FieldProps["formData"];
  getting_report?: boolean;
  /** The page closes the form. */
  submitModalData(record: ReportFormRecord): void;
  cancelEditModal(): void;
}

const ThingsField = ({
  things,
  values,
  onChange,
}: FieldProps & { things: FieldProps["all_things_list"] }) => (
  <FormSearchSelect
    id="thing_select"
    label="Select Device/Machine"
    type="Device/Machine"
    config={{ mode: "multiple" }}
    data={{ options: things.map(({ id, name }) => ({ id, name })) }}
    value={values.selected_things}
    onChange={(ids) => onChange({ selected_things: ids as number[] })}
  />
);

function AllFields(fields: FieldProps) {
  const { formData, all_things_list, values, onChange } = fields;
  return (
    <>
      <FormCategoryTree
        label="Select Category"
        type="Category"
        {...formData.CategoryTreeSelectData}
        value={values.tree_value}
        onChange={(tree_value) => onChange({ tree_value })}
      />
      <ThingsField
        {...fields}
        things={all_things_list.filter(({ category }) => category === values.tree_value)}
      />
      <DataTypeFields {...fields} />
      <div>
        <ViewTypeField {...fields} />
        <FormSearchSelect
          id="graph_view_type"
          label="Graph View Type"
          type="Graph View Type"
          data={choicesOf(formData.graphViewSelect)}
          disabled={!values.view_type_value.includes("graph")}
          value={values.graph_view_type_value}
          onChange={(chosen) => onChange({ graph_view_type_value: String(chosen) })}
        />
      </div>
      <TimeIntervalField {...fields} />
      <div className="report-form-wide">
        <ParameterFields {...fields} />
      </div>
    </>
  );
}

function WorkingCopy(props: Props) {
  const { edit_form_data: _, view_from, getting_report, submitModalData, cancelEditModal, ...given } = props;
  const { formData = reportSelectDefaults, all_things_list, plan_description, ...first } = given;
  const [values, setValues] = useState<ReportFormValues>({ ...usualValues, ...first });
  const fields: FieldProps = {
    formData,
    all_things_list,
    plan_description,
    values,
    onChange: (changes) => setValues((old) => changeValues(all_things_list, old, changes)),
  };
  return (
    <div className="report-form report-form-columns">
      {view_from === "template" ? (
        <>
          <ThingsField {...fields} things={all_things_list} />
          <TimeIntervalField {...fields} />
        </>
      ) : (
        <AllFields {...fields} />
      )}
      <div className="report-form-wide report-form-buttons">
        <AntButton onClick={() => cancelEditModal()}>Close</AntButton>
        <AntButton
          type="primary"
          loading={getting_report}
          disabled={values.selected_things.length === 0 || !hasRange(values)}
          onClick={() => submitModalData(recordOfValues(all_things_list, values))}
        >
          Submit
        </AntButton>
      </div>
    </div>
  );
}

/** Each opening starts from what the page shows. */
export function CustomReportForm(props: Props) {
  const openings = useOpenings(props.edit_form_data);
  return (
    <AntModal
      visible={props.edit_form_data}
      title="Customise your Report"
      width={800}
      footer={null}
      destroyOnClose
      onCancel={() => props.cancelEditModal()}
    >
      <WorkingCopy key={openings} {...props} />
    </AntModal>
  );
}

/** The form for things and days, as the `chooser` of a report. */
export function CustomReportChooser<Choice>(props: ChooserProps<Choice>) {
  const { isOpen, things, selection, period, onApply, onCancel } = props;
  const [from, upto] = rangeNow(selection.range, period.presets)!;
  return (
    <CustomReportForm
      edit_form_data={isOpen}
      view_from="template"
      all_things_list={things}
      selected_things={selection.ids}
      from_time={from}
      upto_time={upto}
      plan_description={{
        maximum_pre_defined_report_time_aggr_allowed: Number.isFinite(period.monthsBack)
          ? period.monthsBack
          : undefined,
      }}
      submitModalData={({ selected_things, from_time, upto_time }) => {
        const isSame = from_time === from && upto_time === upto;
        onApply({
          ...selection,
          ids: selected_things,
          range: isSame ? selection.range : [from_time!, upto_time!],
        });
      }}
      cancelEditModal={onCancel}
    />
  );
}
