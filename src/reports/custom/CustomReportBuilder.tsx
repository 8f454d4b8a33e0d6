import { useState } from "react";
import LineChartOutlined from "@ant-design/icons/LineChartOutlined";
import TableOutlined from "@ant-design/icons/TableOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { CustomReportBuilderForm, type FormProps } from "./CustomReportBuilderForm";
import { firstDraft, recordOf } from "./draft";
import { type CustomReportOptions, isComplete } from "./options";

interface Props extends Pick<FormProps<unknown>, "catalogue" | "page"> {
  reportGenerate(record: CustomReportOptions): void;
}

export function CustomReportBuilder({ catalogue, page, reportGenerate }: Props) {
  const [draft, setDraft] = useState(() => firstDraft(catalogue));
  return (
    <section className="klvr-card custom-report-builder">
      <h3>
        <TableOutlined aria-hidden />
        Parameter Report
        <LineChartOutlined aria-hidden />
      </h3>
      <CustomReportBuilderForm catalogue={catalogue} page={page} draft={draft} onChange={setDraft} />
      <AntButton
        type="primary"
        className="custom-report-generate"
        disabled={!isComplete(recordOf(catalogue, draft))}
        onClick={() => reportGenerate(recordOf(catalogue, draft))}
      >
        Generate Report
      </AntButton>
    </section>
  );
}
