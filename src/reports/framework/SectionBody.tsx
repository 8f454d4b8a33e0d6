import type { ReactNode } from "react";
import { isDesk } from "@/data/screen";
import { AntTabs } from "@/kit/controls/AntTabs";
import { classes } from "@/kit/controls/classes";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { Figures } from "@/kit/text/Figures";
import type { SummaryItem } from "./builder";
import type { BodyProps } from "./definition";
import { SectionChart } from "./SectionChart";
import { SectionTable } from "./SectionTable";
import "./report-page.css";

/* The usual screen of a section, and its parts for a report with a body of its own. */

interface CardProps {
  title?: string;
  /** It holds nothing but `FactLines`. */
  ofFacts?: boolean;
  children: ReactNode;
}

export const ReportCard = ({ title, ofFacts, children }: CardProps) => (
  <section className={classes("klvr-card report-card", ofFacts && "of-facts")}>
    {title && <h3>{title}</h3>}
    {children}
  </section>
);

export const LoadingCard = () => (
  <ReportCard>
    <SkeletonRows count={2} />
  </ReportCard>
);

export const InfoLine = ({ info = [] }: { info?: string[] }) =>
  info.length > 0 && (
    <ul className="report-info">
      {info.map((item, place) => (
        <li key={place}>{item}</li>
      ))}
    </ul>
  );

/** What half a phone has room for. */
const SHORT_VALUE = 13;

export const SummaryTiles = ({ items }: { items: SummaryItem[] }) => (
  <Figures
    asTiles
    className={classes(
      "report-summary",
      items.some(({ value }) => String(value).length > SHORT_VALUE) && "has-long-values",
    )}
    figures={items}
  />
);

/** Two tables or charts in a row, where there is room. */
export const SideBySide = ({ children }: { children: ReactNode }) => (
  <div className="report-side-by-side">{children}</div>
);

/** Names beside their values, line by line. */
export const FactLines = ({ items }: { items: SummaryItem[] }) => (
  <dl className="report-facts">
    {items.map(({ name, value }, place) => (
      <div key={place}>
        <dt>{name}</dt>
        <dd>{value}</dd>
      </div>
    ))}
  </dl>
);

export const ReportNote = ({ children }: { children?: string }) =>
  children && <p className="report-note">{children}</p>;

function Overview({ section: { summary, charts = [] }, texts, title }: BodyProps & { title?: string }) {
  const hasItems = Boolean(summary?.length);
  if (!hasItems && !texts.noSummary && charts.length === 0) return null;
  return (
    <ReportCard title={title}>
      {hasItems ? <SummaryTiles items={summary!} /> : <ReportNote>{texts.noSummary}</ReportNote>}
      {texts.charts && <h3>{texts.charts}</h3>}
      <div>
        {charts.map((chart, place) => (
          // A section's charts never change places.
          // oxlint-disable-next-line react/no-array-index-key
          <SectionChart key={place} chart={chart} />
        ))}
      </div>
    </ReportCard>
  );
}

const Details = ({ section, page, texts, title }: BodyProps & { title?: string }) => (
  <ReportCard title={title}>
    <SectionTable section={section} page={page} emptyText={texts.noRows} />
    <ReportNote>{section.note}</ReportNote>
  </ReportCard>
);

const titlesOf = ({ texts: { summary = "Summary", details = "Detailed Data" } }: BodyProps) => ({
  summary,
  details,
});

export const SectionBody = (props: BodyProps) => (
  <>
    <InfoLine info={props.section.info} />
    <Overview {...props} title={titlesOf(props).summary} />
    <Details {...props} title={titlesOf(props).details} />
  </>
);

/** Of things that a chart has a bar for. */
const LONG_OVERVIEW = 30;

/** For a long overview: below it, nobody would find the table, and so that gets a tab. On wide screens few things need none. */
export function TabbedBody(props: BodyProps) {
  const { rows, charts } = props.section;
  const isLong = Boolean(charts?.length) && rows.length > LONG_OVERVIEW;
  if (isDesk() && !isLong) return <SectionBody {...props} />;
  const { summary, details } = titlesOf(props);
  return (
    <>
      <InfoLine info={props.section.info} />
      <AntTabs
        centered
        items={[
          { key: "1", label: summary, children: <Overview {...props} /> },
          { key: "2", label: details, children: <Details {...props} /> },
        ]}
      />
    </>
  );
}
