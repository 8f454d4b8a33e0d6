import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import { lastRunOf, runFiguresOf, runPeriodText } from "@/data/generator-figures";
import { isDesk, isPhone } from "@/data/screen";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { CardFigures } from "../panel-card/CardFigures";
import type { Followed } from "./FollowedMachine";
import type { LastRunOptions } from "./options";
import { namedRunFigures } from "./run-figures";
import { Section } from "./Section";
import type { SectionProps } from "./section-props";

interface Props extends SectionProps, Followed {
  options: LastRunOptions;
}

function Run({ thing, units, clock, options, missions, onRetry }: Props) {
  if (!missions) return <SkeletonRows />;
  if (missions.kind !== "done") {
    return <FailedNotice message="The last run could not be loaded." failure={missions} onRetry={onRetry} />;
  }
  const run = lastRunOf(missions.reply, thing.id);
  const period = { time_format: clock.time_format, onlyEndTime: options.onlyEndTime };
  const sum = run?.Details?.aggregate_data ? runFiguresOf(run, thing) : {};
  return (
    <>
      <p className="generator-run-time">
        <ClockCircleOutlined aria-hidden /> {run ? runPeriodText(run, period) : "No Data Received"}
      </p>
      <CardFigures figures={namedRunFigures(options.figures, sum, units)} />
    </>
  );
}

/** When the machine last ran, and what that came to. */
export function LastRun(props: Props) {
  const { width, options } = props;
  const { title, narrowTitle = title, phoneTitle = narrowTitle } = options;
  const shownTitle = isDesk(width) ? title : isPhone(width) ? phoneTitle : narrowTitle;
  return (
    <Section className="generator-last-run" title={shownTitle}>
      <Run {...props} />
    </Section>
  );
}
