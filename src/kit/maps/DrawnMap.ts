import * as L from "leaflet";
import "leaflet/dist/leaflet.css";
import { settings } from "@/data/settings";
import { DEEPEST_ZOOM, type Placed, type Position, positionOf } from "./geometry";
import { type MarkerEvents, MarkerLayer } from "./MarkerLayer";
import type { MapPin } from "./PinGroups";
import { type View, viewOf } from "./view";

export interface MapPath {
  points: readonly Placed[];
  colour: string;
  width: number;
  opacity?: number;
}

/** A page's own view; what is missing, or a zoom of 0, is chosen by the map. */
export interface AskedView {
  zoom?: number;
  center?: Placed;
  /** With another number the view is taken whole, even if it is the one that the user has moved away from. */
  turn?: number;
}

/** Map services draw no deeper; beyond, their last pictures are enlarged. */
const DEEPEST_TILES = 19;

/** A line that crosses the date line goes on behind it, instead of once around the world. */
function lineOf(points: readonly Placed[]): Position[] {
  let last: number | undefined;
  return points.flatMap((point) => {
    const position = positionOf(point);
    if (!position) return [];
    last = position.lng + 360 * Math.round(((last ?? position.lng) - position.lng) / 360);
    return { lat: position.lat, lng: last };
  });
}

/** A map in the page: all that the map library is asked for. */
export class DrawnMap {
  readonly markers: MarkerLayer;
  private readonly map: L.Map;
  private readonly sizes = new ResizeObserver(() => this.onResize());
  private line?: L.Polyline;
  /** All pins that the map began with. */
  private overview: View;
  private view: View;
  private asked: AskedView = {};

  constructor(
    place: HTMLElement,
    private readonly firstPins: readonly MapPin[],
    events: MarkerEvents & { onMapClick(position: Position): void },
    dragging: boolean,
    zoomAt: L.ControlPosition = "bottomright",
  ) {
    this.map = L.map(place, {
      maxZoom: DEEPEST_ZOOM,
      zoomControl: false,
      dragging,
      worldCopyJump: true,
      // `onResize` follows the place and has to see the size that the map had before.
      trackResize: false,
    });
    this.map.attributionControl.setPrefix(!dragging && "Two fingers move the map");
    // Lines alone: there is nothing to press, and nothing to say.
    this.map.getPane("overlayPane")!.setAttribute("aria-hidden", "true");
    this.overview = this.view = this.findOverview();
    this.map.setView(this.view.center, this.view.zoom);
    L.control.zoom({ position: zoomAt }).addTo(this.map);
    L.tileLayer(settings.MAP_TILES_URL, {
      attribution: settings.MAP_ATTRIBUTION,
      maxZoom: DEEPEST_ZOOM,
      maxNativeZoom: DEEPEST_TILES,
    }).addTo(this.map);
    addEventListener("online", this.drawBlank);
    this.map.on("click", ({ latlng }) => events.onMapClick(latlng.wrap()));
    this.markers = new MarkerLayer(this.map, events);
    this.sizes.observe(place);
  }

  remove() {
    removeEventListener("online", this.drawBlank);
    this.sizes.disconnect();
    this.map.remove();
  }

  /** The library asks for each picture once: one that a lost network has cost would stay blank. */
  private readonly drawBlank = () => {
    const tiles = this.map.getPane("tilePane")!;
    for (const tile of tiles.querySelectorAll("img:not(.leaflet-tile-loaded)")) {
      tile.setAttribute("src", tile.getAttribute("src")!);
    }
  };

  private findOverview(): View {
    const { x, y } = this.map.getSize();
    return viewOf(this.firstPins, x, y);
  }

  private onResize() {
    const { x, y } = this.map.getSize();
    const hadSize = x > 0 && y > 0;
    this.map.invalidateSize();
    if (hadSize) return;
    // Behind a closed tab a map has no size that its pins could fit into.
    this.overview = this.findOverview();
    this.show(this.asked);
  }

  show(asked: AskedView) {
    const isAnew = asked.turn !== this.asked.turn;
    this.asked = asked;
    const old = this.view;
    const zoom = asked.zoom || this.overview.zoom;
    const center = (asked.center && positionOf(asked.center)) ?? this.overview.center;
    this.view = { zoom, center };
    if (isAnew) {
      // The place may have got another size in the same moment.
      this.map.invalidateSize();
      return void this.map.setView(center, zoom, { animate: false });
    }
    const isElsewhere = center.lat !== old.center.lat || center.lng !== old.center.lng;
    if (!isElsewhere && zoom === old.zoom) return;
    // What the page leaves as it was stays as the user has moved it since.
    this.map.setView(
      isElsewhere ? center : this.map.getCenter(),
      zoom === old.zoom ? this.map.getZoom() : zoom,
      { animate: false },
    );
  }

  panBy(x: number, y: number) {
    this.map.panBy([x, y], { animate: false });
  }

  showPath(path?: MapPath) {
    this.line?.remove();
    this.line =
      path &&
      L.polyline(lineOf(path.points), {
        color: path.colour,
        weight: path.width,
        opacity: path.opacity ?? 1,
        interactive: false,
      }).addTo(this.map);
  }

  /** Where a place is in the map's picture, in pixels from its upper left corner. */
  pixelsOf(position: Position): [left: number, top: number] {
    const { x, y } = this.map.latLngToContainerPoint(position);
    return [x, y];
  }

  /** Tells of every movement; returns the way out. */
  onMove(listener: () => void) {
    this.map.on("move zoomend", listener);
    return () => void this.map.off("move zoomend", listener);
  }
}
