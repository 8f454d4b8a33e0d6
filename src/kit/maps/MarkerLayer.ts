import { isEqual } from "es-toolkit";
import * as L from "leaflet";
import Supercluster from "supercluster";
import { boundsOf, centerOf, DEEPEST_ZOOM, getBoundsZoomLevel, type Placed, type Position, positionOf } from "./geometry";
import { colourPin, PIN_SIZE, PIN_TIP } from "./pictures";

/** One marker as pages describe it. */
export interface MapPin extends Placed {
  id?: number | string;
  /** The marker's name. */
  hoverText?: string;
  /** Address of its picture, drawn as large as PIN_SIZE. */
  icon?: string;
}

export interface MarkerEvents {
  onPinClick(pin: MapPin): void;
  onPinEnter(pin: MapPin): void;
  onPinLeave(pin: MapPin): void;
  onPinDrop(pin: MapPin, position: Position): void;
}

export interface MarkerOptions {
  /** Draws pins that crowd as one group. */
  isGrouped: boolean;
  /** Pins answer to the pointer and the keyboard. */
  isInteractive: boolean;
  isDraggable: boolean;
}

interface Located extends Position {
  key: string;
  pin: MapPin;
}

/** What stands at one place of the screen: a pin, or a group of them under their number. */
interface Spot extends Position {
  key: string;
  pin?: MapPin;
  group?: { id: number; count: number };
}

interface Shown {
  marker: L.Marker;
  spot: Spot;
}

/** Pins closer than that many pixels are drawn as one group. */
const GROUP_RADIUS = 50;

const icons = new Map<string, L.Icon>();

function iconOf(url = colourPin("858787")): L.Icon {
  let icon = icons.get(url);
  if (!icon) icons.set(url, (icon = L.icon({ iconUrl: url, iconSize: PIN_SIZE, iconAnchor: PIN_TIP })));
  return icon;
}

function pictureOf({ pin, group }: Spot): L.Icon | L.DivIcon {
  if (pin) return iconOf(pin.icon);
  const count = String(group!.count);
  const size = 36 + 4 * count.length;
  return L.divIcon({ className: "klvr-map-group", html: count, iconSize: [size, size] });
}

const titleOf = ({ pin, group }: Spot) => (group ? `${group.count} here: zoom in` : (pin?.hoverText ?? ""));

function setTitle(marker: L.Marker, title: string) {
  const element = marker.getElement()!;
  element.title = title;
  element.setAttribute(element.tagName === "IMG" ? "alt" : "aria-label", title);
}

const locate = (pins: readonly MapPin[]): Located[] => {
  const taken = new Set<string>();
  return pins.flatMap((pin, index) => {
    const position = positionOf(pin);
    if (!position) return [];
    let key = String(pin.id ?? "");
    if (!key || taken.has(key)) key = `${key} ${index}`;
    taken.add(key);
    return { ...position, key, pin };
  });
};

const isSame = (one: Located, other: Located | undefined) =>
  one.key === other?.key &&
  one.lat === other.lat &&
  one.lng === other.lng &&
  one.pin.icon === other.pin.icon &&
  one.pin.hoverText === other.pin.hoverText;

/**
 * The markers of a map. Only those in view are in the page, and a live change touches only the
 * ones that look different after it: thousands of things can move every few seconds.
 */
export class MarkerLayer {
  private pins: readonly MapPin[] = [];
  private located: Located[] = [];
  private options: MarkerOptions = { isGrouped: true, isInteractive: true, isDraggable: false };
  private index?: Supercluster<{ at: number }, { at: number }>;
  private indexZoom?: number;
  private readonly shown = new Map<string, Shown>();

  constructor(
    private readonly map: L.Map,
    private readonly events: MarkerEvents,
  ) {
    map.on("moveend", this.draw);
  }

  show(pins: readonly MapPin[], options: MarkerOptions) {
    const isOther = !isEqual(options, this.options);
    if (pins === this.pins && !isOther) return;
    this.pins = pins;
    const located = locate(pins);
    const isUnchanged =
      !isOther &&
      located.length === this.located.length &&
      located.every((one, at) => isSame(one, this.located[at]));
    this.located = located;
    this.options = options;
    if (isUnchanged) return;
    this.index = undefined;
    if (isOther) this.remove(this.shown);
    this.draw();
  }

  /** Groups for one zoom only: that takes a tenth of the time that an index of all zooms needs. */
  private indexAt(zoom: number) {
    if (!this.index || zoom !== this.indexZoom) {
      this.indexZoom = zoom;
      this.index = new Supercluster<{ at: number }, { at: number }>({
        minZoom: zoom,
        maxZoom: zoom,
        minPoints: this.options.isGrouped && zoom < DEEPEST_ZOOM ? 2 : Infinity,
        radius: GROUP_RADIUS,
        extent: 256,
        // A group goes by its first pin: as long as that one stays, so does its marker.
        reduce: () => {},
      }).load(
        this.located.map(({ lat, lng }, at) => ({
          type: "Feature",
          properties: { at },
          geometry: { type: "Point", coordinates: [lng, lat] },
        })),
      );
    }
    return this.index;
  }

  private spots(): Spot[] {
    const view = this.map.getBounds().pad(0.2);
    const zoom = this.map.getZoom();
    const middle = this.map.getCenter().lng;
    const found = this.indexAt(zoom).getClusters(
      [view.getWest(), view.getSouth(), view.getEast(), view.getNorth()],
      zoom,
    );
    return found.map(({ properties, geometry }) => {
      const first = this.located[properties.at]!;
      const [lng, lat] = "cluster" in properties ? geometry.coordinates : [first.lng, first.lat];
      // The world repeats itself sideways: of its copies, the one in view.
      const place = { lat: lat!, lng: lng! + 360 * Math.round((middle - lng!) / 360) };
      if (!("cluster" in properties)) return { ...place, key: first.key, pin: first.pin };
      const { point_count, cluster_id } = properties;
      return { ...place, key: `group ${first.key}`, group: { id: cluster_id, count: point_count } };
    });
  }

  /** At the deepest zoom, things at the very same place stand around it: each can be pressed. */
  private spread(spots: Spot[]): Spot[] {
    const places = new Map<string, Spot[]>();
    for (const spot of spots) {
      const place = `${spot.lat} ${spot.lng}`;
      places.set(place, [...(places.get(place) ?? []), spot]);
    }
    return [...places.values()].flatMap((together) => {
      if (together.length === 1) return together;
      const center = this.map.project(together[0]!);
      const radius = Math.max(24, (together.length * PIN_SIZE[0]) / (2 * Math.PI));
      return together.map((spot, at) => {
        const angle = (2 * Math.PI * at) / together.length;
        const { lat, lng } = this.map.unproject(
          center.add([radius * Math.sin(angle), -radius * Math.cos(angle)]),
        );
        return { ...spot, lat, lng };
      });
    });
  }

  private draw = () => {
    const all = this.spots();
    const spots = this.map.getZoom() === DEEPEST_ZOOM ? this.spread(all) : all;
    const gone = new Map(this.shown);
    for (const spot of spots) {
      const known = gone.get(spot.key);
      gone.delete(spot.key);
      if (known) this.change(known, spot);
      else this.add(spot);
    }
    this.remove(gone);
  };

  private remove(markers: ReadonlyMap<string, Shown>) {
    for (const [key, { marker }] of markers) {
      marker.remove();
      this.shown.delete(key);
    }
  }

  private change(shown: Shown, spot: Spot) {
    const { marker, spot: old } = shown;
    shown.spot = spot;
    if (old.lat !== spot.lat || old.lng !== spot.lng) marker.setLatLng(spot);
    const looksNew = old.pin?.icon !== spot.pin?.icon || old.group?.count !== spot.group?.count;
    if (looksNew) marker.setIcon(pictureOf(spot));
    if (titleOf(old) !== titleOf(spot)) setTitle(marker, titleOf(spot));
  }

  private add(spot: Spot) {
    const { isInteractive, isDraggable } = this.options;
    const marker = L.marker(spot, {
      icon: pictureOf(spot),
      interactive: isInteractive || Boolean(spot.group),
      keyboard: isInteractive || Boolean(spot.group),
      draggable: isDraggable,
      riseOnHover: true,
    });
    const shown: Shown = { marker, spot };
    this.shown.set(spot.key, shown);
    const { onPinClick, onPinEnter, onPinLeave, onPinDrop } = this.events;
    const withPin = (tell: (pin: MapPin) => void) => () => shown.spot.pin && tell(shown.spot.pin);
    const press = () => (shown.spot.group ? this.zoomInto(shown.spot.group.id) : withPin(onPinClick)());
    marker
      .on("click", press)
      .on("keydown", ({ originalEvent }) => originalEvent.key === "Enter" && press())
      .on("mouseover", withPin(onPinEnter))
      .on("mouseout", withPin(onPinLeave))
      .on(
        "dragend",
        withPin((pin) => onPinDrop(pin, marker.getLatLng().wrap())),
      )
      .addTo(this.map);
    setTitle(marker, titleOf(spot));
  }

  private zoomInto(group: number) {
    const pins = this.index!.getLeaves(group, Infinity).map(({ properties }) => this.located[properties.at]!);
    const bounds = boundsOf(pins)!;
    const { x: width, y: height } = this.map.getSize();
    const zoom = Math.max(getBoundsZoomLevel(bounds, { width, height }), this.map.getZoom() + 1);
    this.map.setView(centerOf(bounds), zoom);
  }
}
