import type { Ref } from "react";
import type { PageProps } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import type { LatestRow } from "@/data/live";
import type { Thing, ThingsListResponse } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import type { GraphData } from "@/kit/charts/graph-data";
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
