import { lazy, type ComponentType } from "react";
import { isPellmoraThing } from "@/data/categories";
import { ThingCategoryId as Category, type Thing } from "@/data/records";
import type { SubViewProps, TrendViewProps } from "../pieces/sub-view-props";

/** Each body's code comes with the first thing of its kind. */
const GeneratorDetailedView = lazy(async () => ({
  default: (await import("../pieces/generator-view/GeneratorDetailedView")).GeneratorDetailedView,
}));
const FlowAndMotorView = lazy(async () => ({
  default: (await import("./flow/FlowAndMotorView")).FlowAndMotorView,
}));
const CameraView = lazy(async () => ({ default: (await import("./camera/CameraView")).CameraView }));

/**
 * The body of a thing that has one of its own; all others show their parameter graphs, and so does a station
 * with a camera where one parameter was asked for.
 */
export function subViewOf(thing: Thing, isOneParameter?: boolean): ComponentType<SubViewProps> | undefined {
  if (thing.category === Category.generator) return GeneratorDetailedView;
  if (thing.category === Category.waterStation) return FlowAndMotorView;
  if (thing.category === Category.ipCamera) return CameraView;
  const hasCamera = thing.category === Category.eqmsStation && Boolean(thing.thing_details?.camera_id);
  return hasCamera && !isOneParameter ? CameraView : undefined;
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

/** Stands in the place of the parameter graph for stations that are judged by averages over fifteen minutes. */
export const FifteenMinGraphSection = lazy(async () => ({
  default: (await import("./fifteen-minutes/FifteenMinGraphSection")).FifteenMinGraphSection,
}));
