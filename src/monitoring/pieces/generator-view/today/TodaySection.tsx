import { useState } from "react";
import { CustomerSpecificIds } from "@/data/access";
import { endOf, lastDays, rangePickerDefaults, startOf, today, type TimeRange } from "@/data/time";
import { SelectWithRangepicker, type ChosenRange } from "@/kit/dates/SelectWithRangepicker";
import { LoadedPart } from "../../LoadedPart";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { loadSpan, loadToday, withLiveData, type Span } from "./span";
import { SpanContent } from "./SpanContent";

/** This customer looks at the running of days that it chooses, all others at that of today. */
export const isDunmere = (client_id: number | string) =>
  Number(client_id) === CustomerSpecificIds.dunmereClient;

interface RunningProps extends SectionProps {
  range: TimeRange;
  load(): Promise<Span | undefined>;
  isToday?: boolean;
}

const Running = ({ range, load, isToday = false, ...props }: RunningProps) => (
  <LoadedPart
    key={range.join()}
    load={load}
    socket={props.socket}
    thing_id={props.thing.id}
    follow={(span: Span, live) => withLiveData(span, live, props.thing.id)}
    failure="These days could not be loaded."
  >
    {(span) => <SpanContent {...props} span={span} isToday={isToday} />}
  </LoadedPart>
);

const ranges = () => ({
  "Last 7 Days": lastDays(6),
  Today: today(),
  "Last 30 Days": lastDays(29),
});
const config = { ...rangePickerDefaults, disabledDate: (day: number) => day > endOf("day") };

function ChosenDays(props: SectionProps) {
  const [range, setRange] = useState<TimeRange>(() => lastDays(6));
  const choose = ([from, upto]: ChosenRange) => {
    if (from !== undefined) setRange([startOf("day", from), endOf("day", upto)]);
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
    <Section className="generator-today" title="Runhour and fuel Trend" aside={choice}>
      <Running {...props} range={range} load={() => loadSpan(props.page, props.thing.id, range)} />
    </Section>
  );
}

/** When the generator ran, what was in its tank, and what that came to. */
export function TodaySection(props: SectionProps) {
  const { page, thing } = props;
  if (isDunmere(page.client_id)) return <ChosenDays {...props} />;
  return (
    <Section className="generator-today" title="Today's Section">
      {/* The range begins another day for a page that stays open. */}
      <Running {...props} range={today()} load={() => loadToday(page, thing.id)} isToday />
    </Section>
  );
}
