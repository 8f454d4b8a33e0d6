import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import { lastRunOf, runFiguresOf, runPeriodText } from "@/data/generator-figures";
import type { Mission, Thing } from "@/data/records";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { CardFigures } from "../panel-card/CardFigures";
import { runFigures, type Units } from "./run-figures";
import { Section } from "./Section";

interface Props {
  thing: Thing;
  units: Units;
  /** Absent while they are asked for. */
  missions?: readonly Mission[] | "failed";
  onRetry(): void;
}

function Run({ thing, units, missions, onRetry }: Props) {
  if (!missions) return <SkeletonRows />;
  if (missions === "failed") {
    return <FailedNotice message="The last run could not be loaded." onRetry={onRetry} />;
  }
  const run = lastRunOf(missions, thing.id);
  return (
    <>
      <p className="generator-run-time">
        <ClockCircleOutlined /> {run ? runPeriodText(run) : "No Data Received"}
      </p>
      {run?.Details?.aggregate_data && (
        <CardFigures figures={runFigures(thing, runFiguresOf(run, thing), units)} />
      )}
    </>
  );
}

/** When the generator last ran, and what that came to. */
export const LastRun = (props: Props) => (
  <Section className="generator-last-run" title="Last DG Run Details">
    <Run {...props} />
  </Section>
);
