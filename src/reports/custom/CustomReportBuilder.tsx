import { useState } from "react";
import LineChartOutlined from "@ant-design/icons/LineChartOutlined";
import TableOutlined from "@ant-design/icons/TableOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { CustomReportBuilderForm, type FormProps } from "./CustomReportBuilderForm";
import { type Draft, firstDraft, recordOf } from "./draft";
import { isComplete } from "./options";

interface Props extends Pick<FormProps<unknown>, "catalogue" | "page"> {
  /** Of the report that the user has come back from. */
  draft?: Draft;
  reportGenerate(draft: Draft): void;
}

export function CustomReportBuilder({ catalogue, page, draft: last, reportGenerate }: Props) {
  const [draft, setDraft] = useState(() => last ?? firstDraft(catalogue));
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
        onClick={() => reportGenerate(draft)}
      >
        Generate Report
      </AntButton>
    </section>
  );
}
