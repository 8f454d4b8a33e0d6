import { lazy, type ComponentType, type Ref } from "react";
import type { PageProps } from "@/data/access";
import { isPellmoraThing } from "@/data/categories";
import type { ThingsDigest } from "@/data/digest";
import type { LatestRow } from "@/data/live";
import { ThingCategoryId as Category, type Thing, type ThingsListResponse } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import type { GraphData } from "@/kit/charts/graphData";
import type { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import type { ParameterTrend } from "./parameters/trend";

/**
 * What the detailed view hands to its body, whatever the kind of the thing. Another thing gets a
 * body of its own: `thing.id` never changes while a sub-view is mounted.
 */
export interface SubViewProps {
  page: PageProps;
  thing: Thing;
  /** The newest values of the thing. It stays the same object: each message changes its `data`. */
  row: LatestRow;
  /** "1" running or online, "0" stopped, "2" not connected. */
  status: string;
  /** Everything listed, sorted. The list belongs to the page: copy it before changing it. */
  totalData: ThingsListResponse;
  digest: ThingsDigest;
  /** The page's open socket, for commands and for the `LiveFeed` of whatever draws more than the newest values. */
  socket: PlatformSocket;
  /** Another page shows the view inside itself, and has named the thing already. */
  isInside?: boolean;
  /** That page shows one parameter alone: there is none to choose. */
  isOneParameter?: boolean;
}

/**
 * For the bodies that draw the parameter graph in their own way; the page loads its data.
 * `parameters/` has pieces for them: ParameterList, TrendRanges, TrendSummary, and figures.ts.
 */
export interface TrendViewProps extends SubViewProps {
  trend: ParameterTrend;
}

const hasCamera = ({ category, thing_details }: Thing) =>
  category === Category.ipCamera || (category === Category.eqmsStation && Boolean(thing_details?.camera_id));

/** Each body's code comes with the first thing of its kind. */
const GeneratorDetailedView = lazy(async () => ({
  default: (await import("./generator/GeneratorDetailedView")).GeneratorDetailedView,
}));
const FlowAndMotorView = lazy(async () => ({
  default: (await import("./flow/FlowAndMotorView")).FlowAndMotorView,
}));
const CameraView = lazy(async () => ({ default: (await import("./camera/CameraView")).CameraView }));

/** The body of a thing that has one of its own; all others show their parameter graphs. */
export function subViewOf(thing: Thing): ComponentType<SubViewProps> | undefined {
  if (thing.category === Category.generator) return GeneratorDetailedView;
  if (thing.category === Category.waterStation) return FlowAndMotorView;
  return hasCamera(thing) ? CameraView : undefined;
}

const PellmoraDetailedView = lazy(async () => ({
  default: (await import("./air-quality/PellmoraDetailedView")).PellmoraDetailedView,
}));

/** The air-quality view of the brand stands before all others. */
export const airQualityViewOf = (
  thing: Thing,
  vendor_id: number | undefined,
): ComponentType<TrendViewProps> | undefined =>
  isPellmoraThing(thing.category, vendor_id) ? PellmoraDetailedView : undefined;

/** Two graphs one above the other; who zooms in one of them zooms both. */
export interface QuarterHourProps extends TrendViewProps {
  /** Absent while there is nothing to draw. Give both charts `trend.chartKey` as their key. */
  readings?: GraphData;
  averages?: GraphData;
  /** The newest average with two decimals, or "NA". */
  lastAverage: string;
  readingsRef: Ref<GraphHighcharts>;
  averagesRef: Ref<GraphHighcharts>;
}

/** Stands in the place of the parameter graph for stations that are judged by averages over fifteen minutes. */
export const FifteenMinGraphSection = lazy(async () => ({
  default: (await import("./fifteen-minutes/FifteenMinGraphSection")).FifteenMinGraphSection,
}));
