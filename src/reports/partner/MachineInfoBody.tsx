import { CardGrid } from "@/kit/lists/CardGrid";
import type { BodyProps } from "../framework/definition";
import { FactLines, InfoLine, ReportCard, SideBySide } from "../framework/SectionBody";
import { SectionChart } from "../framework/SectionChart";
import { SectionTable } from "../framework/SectionTable";
import type { MachineInfoSection } from "./machine-info";

export const MachineInfoBody = ({ section, page }: BodyProps<MachineInfoSection>) => (
  <>
    <InfoLine info={section.info} />
    <ReportCard title="Summary Table">
      <SectionTable section={section} page={page} />
    </ReportCard>
    {section.charts.length > 0 && (
      <ReportCard>
        <SideBySide>
          {section.charts.map((chart, place) => (
            // The charts never change places.
            // oxlint-disable-next-line react/no-array-index-key
            <SectionChart key={place} chart={chart} />
          ))}
        </SideBySide>
      </ReportCard>
    )}
    <CardGrid label="Machine Info Detail" items={section.machines} keyOf={({ id }) => id} cardHeight={440}>
      {({ name, facts }) => (
        <ReportCard title={name} ofFacts>
          <FactLines items={facts} />
        </ReportCard>
      )}
    </CardGrid>
  </>
);
