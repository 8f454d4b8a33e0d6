import { uniqBy } from "es-toolkit";
import Supercluster from "supercluster";
import { PIN_SIZE } from "@/data/categories/pins";
import { type Bounds, DEEPEST_ZOOM, type Placed, type Position, positionOf } from "./geometry";

/** One marker as pages describe it. */
export interface MapPin extends Placed {
  id?: number | string;
  /** The marker's name. */
  hoverText?: string;
  /** Address of its picture, drawn as large as PIN_SIZE. */
  icon?: string;
}

/** What stands at one place of the picture: a pin, or a group of them under their number. */
export interface Spot extends Position {
  /** The same as long as the same thing stands there, or heads the group. */
  key: string;
  pin: MapPin;
  group?: { id: number; count: number };
}

interface Located extends Position {
  key: string;
  pin: MapPin;
}

/** Pins closer than that many pixels are drawn as one group. */
const GROUP_RADIUS = 50;

/** With more ungrouped pins than that in view, they lie in heaps. */
const MOST_PINS = 400;
/** Pixels; of the pins in a square of that side, little more than the topmost would be seen. */
const HEAP = 28;

const degreesPerPixelAt = (zoom: number) => 360 / (256 * 2 ** zoom);

/** One pin of each heap: thousands that hide each other would only make the map slow. */
function uncovered<Found extends { geometry: { coordinates: number[] } }>(found: Found[], zoom: number) {
  const side = HEAP * degreesPerPixelAt(zoom);
  const perRow = Math.ceil(360 / side) + 1;
  return uniqBy(found, ({ geometry: { coordinates } }) => {
    return Math.floor(coordinates[1]! / side) * perRow + Math.floor(coordinates[0]! / side);
  });
}

function locate(pins: readonly MapPin[]): Located[] {
  const taken = new Set<string>();
  return pins.flatMap((pin, index) => {
    const position = positionOf(pin);
    if (!position) return [];
    let key = String(pin.id ?? "");
    if (!key || taken.has(key)) key = `${key} ${index}`;
    taken.add(key);
    return { ...position, key, pin };
  });
}

/** Things at the very same place stand around it, so that each can be pressed. */
function spread(spots: Spot[], zoom: number): Spot[] {
  const places = new Map<string, Spot[]>();
  for (const spot of spots) {
    const place = `${spot.lat} ${spot.lng}`;
    const there = places.get(place);
    if (there) there.push(spot);
    else places.set(place, [spot]);
  }
  const degreesPerPixel = degreesPerPixelAt(zoom);
  return [...places.values()].flatMap((together) => {
    if (together.length === 1) return together;
    const reach = Math.max(24, (together.length * PIN_SIZE[0]) / (2 * Math.PI)) * degreesPerPixel;
    return together.map((spot, index) => {
      const angle = (2 * Math.PI * index) / together.length;
      const lat = spot.lat + reach * Math.cos(angle) * Math.cos((spot.lat * Math.PI) / 180);
      return { ...spot, lat, lng: spot.lng + reach * Math.sin(angle) };
    });
  });
}

/** Thousands of pins, of which a map draws what is in view, and as groups what would lie on a heap. */
export class PinGroups {
  private located: Located[] = [];
  private isGrouped = true;
  private index?: Supercluster<{ at: number }, { at: number }>;
  private indexZoom?: number;

  set(pins: readonly MapPin[], isGrouped: boolean) {
    const before = this.located;
    this.located = locate(pins);
    const areSamePlaces =
      before.length === this.located.length &&
      before.every(({ lat, lng }, at) => lat === this.located[at]!.lat && lng === this.located[at]!.lng);
    if (!areSamePlaces || isGrouped !== this.isGrouped) this.index = undefined;
    this.isGrouped = isGrouped;
  }

  /** For one zoom only: that takes a tenth of the time that an index of all zooms needs. */
  private indexAt(zoom: number) {
    if (!this.index || zoom !== this.indexZoom) {
      this.indexZoom = zoom;
      this.index = new Supercluster<{ at: number }, { at: number }>({
        minZoom: zoom,
        maxZoom: zoom,
        minPoints: this.isGrouped && zoom < DEEPEST_ZOOM ? 2 : Infinity,
        radius: GROUP_RADIUS,
        extent: 256,
        // A group goes by its first pin.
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

  /** What stands within the bounds. The world repeats itself sideways, and so may the bounds. */
  spotsIn({ west, south, east, north }: Bounds, zoom: number): Spot[] {
    const found = this.indexAt(zoom).getClusters([west, south, east, north], zoom);
    const isCrowded = !this.isGrouped && found.length > MOST_PINS && zoom < DEEPEST_ZOOM;
    const spots = (isCrowded ? uncovered(found, zoom) : found).map(({ properties, geometry }): Spot => {
      const { key, pin, ...position } = this.located[properties.at]!;
      const [lng, lat] = "cluster" in properties ? geometry.coordinates : [position.lng, position.lat];
      const place = { lat: lat!, lng: lng! + 360 * Math.round(((west + east) / 2 - lng!) / 360), pin };
      if (!("cluster" in properties)) return { ...place, key };
      return {
        ...place,
        key: `group ${key}`,
        group: { id: properties.cluster_id, count: properties.point_count },
      };
    });
    return zoom < DEEPEST_ZOOM ? spots : spread(spots, zoom);
  }

  /** Where the pins of a drawn group are. */
  positionsOf(group: number): Position[] {
    const leaves = this.index?.getLeaves(group, Infinity) ?? [];
    return leaves.map(({ properties }) => this.located[properties.at]!);
  }
}
