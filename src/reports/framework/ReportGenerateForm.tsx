import { AntButton } from "@/kit/controls/AntButton";
import { hasRange } from "./report-form";
import {
  DataTypeFields,
  type FieldProps,
  ParameterFields,
  TimeIntervalField,
  ViewTypeField,
} from "./report-form-fields";
import "./report-form.css";

interface Props extends FieldProps {
  submitData(): void;
  openReportModal(): void;
}

/** The parameter report's fields for a page that chooses the things itself, and holds the values. */
export function ReportGenerateForm({ submitData, openReportModal, ...fields }: Props) {
  const { values } = fields;
  const lists = [values.selected_things, values.params_selected, values.view_type_value];
  const isComplete = values.tree_value !== null && hasRange(values) && lists.every((list) => list.length > 0);
  return (
    <div className="report-form">
      <DataTypeFields {...fields} />
      <ViewTypeField {...fields} />
      <TimeIntervalField {...fields} checksAtOnce />
      <ParameterFields {...fields} />
      <div className="report-form-buttons">
        <AntButton onClick={() => submitData()}>Generate Report</AntButton>
        <AntButton
          type={isComplete ? "primary" : "default"}
          disabled={!isComplete}
          onClick={() => openReportModal()}
        >
          Download Report
        </AntButton>
      </div>
    </div>
  );
}
