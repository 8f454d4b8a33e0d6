import { getPcPointFiveDetails } from "@/data/air-quality";
import { NO_VALUE, parameterOf } from "@/data/generator-figures";
import { ThingCategoryId } from "@/data/records";
import { RENEWAL } from "@/data/time";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { fetchAqiHours, fetchNewestAir, type AqiHour } from "../../pieces/assets/hourly-aqi";
import { PellmoraParameterStrip } from "../../pieces/PellmoraParameterStrip";
import { buildRealTimeParam, realTimeKeysOf } from "../../pieces/readings";
import { categoryOf } from "../../pieces/thing-header/header";
import type { MapPanelProps } from "../panel-props";
import { aqiFiguresOf, weatherOf } from "./air-quality";
import { AqiSummary, AqiTrend } from "./AqiSummary";
import { figureOf } from "./figures";
import { PanelFigures } from "./PanelFigures";

function WithIndex({ page, thing, row, totalData, isNarrow }: MapPanelProps) {
  const load = async () => (await fetchAqiHours(page, [thing.id], true))[thing.id] ?? [];
  return (
    <Asking ask={load} every={RENEWAL}>
      {({ data: hours, hasFailed, failure, retry }) => {
        const figures = aqiFiguresOf(thing, row, hours ?? []);
        const { timezone } = page.user_preferences;
        return (
          <>
            {hasFailed && (
              <FailedNotice message="The AQI could not be loaded." failure={failure} onRetry={retry} />
            )}
            {hours ? <AqiSummary {...figures} /> : !hasFailed && <SkeletonRows />}
            <PanelFigures figures={weatherOf(thing, row)} />
            {hours && !isNarrow && (
              <AqiTrend hours={hours} timezone={timezone} min={figures.min} max={figures.max} />
            )}
            {isNarrow && <AllParameters {...{ page, thing, row, totalData }} air={hours?.at(-1)} />}
          </>
        );
      }}
    </Asking>
  );
}

interface Readings extends Pick<MapPanelProps, "page" | "thing" | "row" | "totalData"> {
  /** The newest hour, which tells how good the air is. */
  air?: AqiHour;
}

function AllParameters({ page: { vendor_id }, thing, row, totalData, air }: Readings) {
  const category = categoryOf(totalData.things_categories, thing);
  const readings = (category ? realTimeKeysOf(category, [thing], vendor_id) : [])
    .filter((key) => parameterOf(thing, key))
    .map((key) => buildRealTimeParam(key, thing, row, [], vendor_id))
    .map((reading) =>
      reading.value === NO_VALUE
        ? { ...reading, unit: "" }
        : { ...reading, index: air?.subIndices?.[reading.key] },
    );
  return (
    <>
      <h3 className="map-panel-heading">All Parameters</h3>
      <PellmoraParameterStrip readings={readings} />
    </>
  );
}

/** A thing without an index has its pollutants rated, too. */
function RatedParameters(props: MapPanelProps) {
  const { page, thing } = props;
  const load = async () => (await fetchNewestAir(page, [thing], page.vendor_id))[thing.id];
  return (
    <Asking ask={load} every={RENEWAL}>
      {({ data: air, hasFailed, failure, retry }) => (
        <>
          {hasFailed && (
            <FailedNotice message="Air quality could not be loaded." failure={failure} onRetry={retry} />
          )}
          <AllParameters {...props} air={air} />
        </>
      )}
    </Asking>
  );
}

/** The air at a station of the Pellmora brand. Its indoor monitors count particles, and have no index. */
export function AirQualityPanel(props: MapPanelProps) {
  const { thing, row, isNarrow } = props;
  const air = getPcPointFiveDetails(thing, row);
  const particles = air.isPcPointFive
    ? [figureOf("pc0.5", air.pcpointFiveName ?? "", air.pcPointFiveValue, air.pcPointFiveUnit)]
    : [];
  return (
    <>
      {air.isAqi && thing.category !== ThingCategoryId.pellmoraMonitor ? (
        <WithIndex {...props} />
      ) : (
        <>
          <PanelFigures figures={[...particles, ...weatherOf(thing, row)]} />
          {isNarrow && <RatedParameters {...props} />}
        </>
      )}
    </>
  );
}
