import type { BodyProps } from "../framework/definition";
import { InfoLine, ReportCard, SummaryTiles } from "../framework/SectionBody";
import { ChartsWithTotals, SectionChart } from "../framework/SectionChart";
import type { CriticalSection } from "./critical";

export const CriticalBody = ({ section: { info, trends, kpis, combined } }: BodyProps<CriticalSection>) => (
  <>
    <InfoLine info={info} />
    <ReportCard title="Daily Trends">
      <ChartsWithTotals items={trends} />
    </ReportCard>
    {kpis.length > 0 && (
      <ReportCard title="KPI Values">
        <SummaryTiles items={kpis} />
      </ReportCard>
    )}
    <ReportCard>
      <SectionChart chart={combined} />
    </ReportCard>
  </>
);
