import { PIN_SIZE } from "@/data/categories/pins";
import { boundsOf, centerOf, getBoundsZoomLevel, type Placed, type Position } from "./geometry";

/** Where a map looks. */
export interface View {
  zoom: number;
  center: Position;
  /** Counts the times that a page asked for a view anew. */
  turn?: number;
}

/** The deepest view of a map of that size which holds all points, and pins at its edges whole. */
export function viewOf(points: readonly Placed[], width: number, height: number): View {
  const [pinWidth, pinHeight] = PIN_SIZE;
  const bounds = boundsOf(points);
  const size = { width: Math.max(width - pinWidth, 0), height: Math.max(height - 2 * pinHeight, 0) };
  return {
    zoom: getBoundsZoomLevel(bounds, size),
    center: bounds ? centerOf(bounds) : { lat: 0, lng: 0 },
  };
}

/** The same for the map that the page shows right now. */
export function viewOnPage(points: readonly Placed[]): View | undefined {
  const place = document.getElementById("map_id");
  return place && points.length > 0 ? viewOf(points, place.clientWidth, place.clientHeight) : undefined;
}

/** The view of a way that grows: the same until its newest point has left it, then again one that holds the whole way. */
export function viewAlong(view: View | undefined, points: readonly Position[]): View | undefined {
  const newest = points[points.length - 1];
  if (!view || !newest) return view;
  const { center, zoom } = view;
  const opposite = { lat: 2 * center.lat - newest.lat, lng: 2 * center.lng - newest.lng };
  const needed = viewOnPage([newest, opposite]);
  return needed && needed.zoom < zoom ? { ...view, ...viewOnPage(points) } : view;
}
