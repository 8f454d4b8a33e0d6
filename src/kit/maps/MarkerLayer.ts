import { isEqual } from "es-toolkit";
import * as L from "leaflet";
import { PIN_SIZE, PIN_TIP } from "@/data/categories/pins";
import { boundsOf, centerOf, getBoundsZoomLevel, type Position } from "./geometry";
import { colourPin } from "./pictures";
import { type MapPin, PinGroups, type Spot } from "./PinGroups";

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

interface Shown {
  marker: L.Marker;
  spot: Spot;
}

const icons = new Map<string, L.Icon>();

function iconOf(url = colourPin("858787")): L.Icon {
  let icon = icons.get(url);
  if (!icon) icons.set(url, (icon = L.icon({ iconUrl: url, iconSize: PIN_SIZE, iconAnchor: PIN_TIP })));
  return icon;
}

function pictureOf({ pin, group }: Spot): L.Icon | L.DivIcon {
  if (!group) return iconOf(pin.icon);
  const count = String(group.count);
  const size = 36 + 4 * count.length;
  return L.divIcon({ className: "klvr-map-group", html: count, iconSize: [size, size] });
}

const titleOf = ({ pin, group }: Spot) => (group ? `${group.count} here: zoom in` : (pin.hoverText ?? ""));

function setTitle(marker: L.Marker, title: string) {
  const element = marker.getElement()!;
  element.title = title;
  element.setAttribute(element.tagName === "IMG" ? "alt" : "aria-label", title);
}

/**
 * The markers of a map. Only those in view are in the page, and a live change touches only the
 * ones that look different after it: thousands of things can move every few seconds.
 */
export class MarkerLayer {
  private pins: readonly MapPin[] = [];
  private options: MarkerOptions = { isGrouped: true, isInteractive: true, isDraggable: false };
  private readonly groups = new PinGroups();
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
    this.options = options;
    this.groups.set(pins, options.isGrouped);
    if (isOther) this.remove(this.shown);
    this.draw();
  }

  private draw = () => {
    const view = this.map.getBounds().pad(0.2);
    const bounds = {
      west: view.getWest(),
      south: view.getSouth(),
      east: view.getEast(),
      north: view.getNorth(),
    };
    const gone = new Map(this.shown);
    for (const spot of this.groups.spotsIn(bounds, this.map.getZoom())) {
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
    const looksNew = old.group ? old.group.count !== spot.group?.count : old.pin.icon !== spot.pin.icon;
    if (looksNew) marker.setIcon(pictureOf(spot));
    if (titleOf(old) !== titleOf(spot)) setTitle(marker, titleOf(spot));
  }

  private add(spot: Spot) {
    const { isInteractive, isDraggable } = this.options;
    const answers = isInteractive || Boolean(spot.group);
    const marker = L.marker(spot, {
      icon: pictureOf(spot),
      interactive: answers,
      keyboard: answers,
      draggable: isDraggable,
      riseOnHover: true,
    });
    const shown: Shown = { marker, spot };
    this.shown.set(spot.key, shown);
    marker.addTo(this.map);
    setTitle(marker, titleOf(spot));
    if (answers) this.listen(shown);
  }

  private listen(shown: Shown) {
    const { marker } = shown;
    const { onPinClick, onPinEnter, onPinLeave, onPinDrop } = this.events;
    const withPin = (tell: (pin: MapPin) => void) => () => !shown.spot.group && tell(shown.spot.pin);
    const press = () => (shown.spot.group ? this.zoomInto(shown.spot.group.id) : onPinClick(shown.spot.pin));
    const enter = withPin(onPinEnter);
    const leave = withPin(onPinLeave);
    marker
      .on("click", press)
      .on("mouseover", enter)
      .on("mouseout", leave)
      .on("dragend", () => onPinDrop(shown.spot.pin, marker.getLatLng().wrap()));
    // The map library knows no keyboard on markers.
    const element = marker.getElement()!;
    element.addEventListener("focus", enter);
    element.addEventListener("blur", leave);
    element.addEventListener("keydown", (event) => {
      if (event.key !== "Enter" && event.key !== " ") return;
      event.preventDefault();
      press();
    });
  }

  private zoomInto(group: number) {
    const bounds = boundsOf(this.groups.positionsOf(group));
    if (!bounds) return;
    const { x: width, y: height } = this.map.getSize();
    const zoom = Math.max(getBoundsZoomLevel(bounds, { width, height }), this.map.getZoom() + 1);
    this.map.setView(centerOf(bounds), zoom);
  }
}
