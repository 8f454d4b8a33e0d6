import type { PinState } from "@/data/categories/pins";
import { ThingCategoryId } from "@/data/records/codes";
import { thingPin } from "@/kit/maps/pictures";

const states: PinState[] = ["running", "moving", "stopped", "notConnected"];

/** Spread over a country, all of them on their way. */
export const thingsAt = (turn: number) =>
  Array.from({ length: 5000 }, (_, index) => ({
    id: index + 1,
    lat: 10 + ((index * 37) % 1800) / 100 + Math.sin((turn + index) / 9) / 20,
    lng: 73 + ((index * 53) % 1500) / 100 + Math.cos((turn + index) / 9) / 20,
    hoverText: `Truck ${index + 1}`,
    icon: thingPin(ThingCategoryId.tankerTruck, states[index % states.length]!),
  }));

export function newPlace(): HTMLElement {
  const place = document.body.appendChild(document.createElement("div"));
  place.style.height = "700px";
  return place;
}
