import { useMemo } from "react";
import type { BodyProps } from "../framework/definition";
import { InfoLine, ReportCard, ReportNote, SummaryTiles } from "../framework/SectionBody";
import { ChartWithLegend } from "../framework/SectionChart";
import { SectionTable } from "../framework/SectionTable";
import { donutOf, type FaultSection, OPEN_FAULT_NOTE } from "./faults";

export function FaultBody({ section, page }: BodyProps<FaultSection>) {
  const { info, rows, highest, slices } = section;
  const donut = useMemo(() => donutOf(slices), [slices]);
  return (
    <>
      <InfoLine info={info} />
      <ReportCard title="Insights">
        <SummaryTiles
          items={[
            { name: "Total fault count: ", value: rows.length },
            { name: "Highest fault duration", value: highest },
          ]}
        />
      </ReportCard>
      <ReportCard title="Fault Percentage">
        {slices.length > 0 ? (
          <ChartWithLegend chart={donut} legend={slices} />
        ) : (
          <ReportNote>No Fault Found</ReportNote>
        )}
      </ReportCard>
      <ReportCard>
        <ReportNote>{OPEN_FAULT_NOTE}</ReportNote>
        <SectionTable section={section} page={page} />
      </ReportCard>
    </>
  );
}
