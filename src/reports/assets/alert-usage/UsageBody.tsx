import { columnsOf, type SummaryItem } from "../../framework/builder";
import type { BodyProps } from "../../framework/definition";
import { ReportCard, SideBySide } from "../../framework/SectionBody";
import { SectionTable } from "../../framework/SectionTable";
import type { UsageSection } from "./things-usage";

export const UsageBody = ({ section, page }: BodyProps<UsageSection>) => (
  <>
    {section.balances.length > 0 && (
      <ReportCard title="Summary">
        <SideBySide>
          {section.balances.map(({ channel, items }) => (
            <SectionTable
              key={channel}
              section={{
                columns: columnsOf<SummaryItem>({ name: channel, value: "" }),
                rows: items.map(({ name, value }) => ({ name, value })),
              }}
              page={page}
            />
          ))}
        </SideBySide>
      </ReportCard>
    )}
    <ReportCard title="Detailed Data">
      <SectionTable section={section} page={page} />
    </ReportCard>
  </>
);
