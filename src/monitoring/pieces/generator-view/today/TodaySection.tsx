import { useState } from "react";
import { findKey, mapValues } from "es-toolkit";
import {
  endOf,
  isAfterToday,
  lastDays,
  rangePickerDefaults,
  startOf,
  type TimeRange,
  today,
} from "@/data/time";
import { SelectWithRangepicker, type ChosenRange } from "@/kit/dates/SelectWithRangepicker";
import { LoadedPart } from "../../LoadedPart";
import { Missing } from "../Missing";
import type { TodayOptions } from "../options";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { loadSpan, loadToday, withLiveData, type Span } from "./span";
import { SpanContent } from "./SpanContent";

interface Props extends SectionProps {
  options: TodayOptions;
}

interface RunningProps extends Props {
  range: TimeRange;
  load(): Promise<Span>;
}

function Running({ range, load, ...props }: RunningProps) {
  const [attempt, setAttempt] = useState(0);
  return (
    <LoadedPart
      key={`${range.join()} ${attempt}`}
      load={load}
      socket={props.socket}
      thing_id={props.thing.id}
      follow={(span: Span, live) =>
        withLiveData(span, live, props.thing.id, props.options.level === "sensor")
      }
      failure={`${props.options.hasChosenDays ? "These days" : "Today's figures"} could not be loaded.`}
    >
      {(span) => (
        <>
          {span.yesterday && span.yesterday.kind !== "done" && (
            <Missing
              message="Yesterday's figures could not be loaded."
              failure={span.yesterday}
              onRetry={() => setAttempt(attempt + 1)}
            />
          )}
          <SpanContent {...props} span={span} />
        </>
      )}
    </LoadedPart>
  );
}

const presets = {
  "Last 7 Days": () => lastDays(6),
  Today: today,
  "Last 30 Days": () => lastDays(29),
};
const ranges = () => mapValues(presets, (range) => range());
const config = { ...rangePickerDefaults, disabledDate: isAfterToday };

function ChosenDays(props: Props) {
  const [chosen, setChosen] = useState<keyof typeof presets | TimeRange>("Last 7 Days");
  // Counted anew each time: they begin another day for a page that stays open.
  const range = typeof chosen === "string" ? presets[chosen]() : chosen;
  const choose = ([from, upto]: ChosenRange, isCustom: boolean) => {
    if (from === undefined) return;
    const preset = isCustom ? undefined : findKey(ranges(), ([start]) => start === from);
    setChosen(preset ?? [startOf("day", from), endOf("day", upto)]);
  };
  const choice = (
    <SelectWithRangepicker
      fromTime={range[0]}
      uptoTime={range[1]}
      ranges={ranges}
      defaultSelectedValue="Last 7 Days"
      config={config}
      style_type="dotted"
      prefix
      onRangeChange={choose}
    />
  );
  return (
    <Section className="generator-today chosen-days" title="Runhour and fuel Trend" aside={choice}>
      <Running {...props} range={range} load={() => loadSpan(props.page, props.thing.id, range)} />
    </Section>
  );
}

/** When the generator ran, what was in its tank, and what that came to. */
export function TodaySection(props: Props) {
  const { page, thing } = props;
  if (props.options.hasChosenDays) return <ChosenDays {...props} />;
  return (
    <Section className="generator-today" title="Today's Section">
      {/* The range begins another day for a page that stays open. */}
      <Running {...props} range={today()} load={() => loadToday(page, thing.id)} />
    </Section>
  );
}
