/*
 * Makes the vehicles and paths for both fleet map pages, so that the kit and the bare library draw
 * the same data.
 */
import { ThingCategoryId } from "@/data/records";
import { thingsAt } from "../map/things";

export const vehiclesAt = (turn: number) => thingsAt(turn).slice(0, 2000);

export const thingsOf = (time: number) =>
  vehiclesAt(0).map(({ id, lat, lng, hoverText }) => ({
    id,
    name: hoverText,
    category: ThingCategoryId.vehicle,
    status: "online",
    last_data_received_time: time,
    parameters: Object.entries({ lat, long: lng, mc_st: 1 }).map(([key, value]) => ({ key, value })),
  }));

/** Another one at each turn, all of them within one view. */
export const pathAt = (turn: number) =>
  Array.from({ length: 10_000 }, (_, step) => ({
    lat: 19 + Math.sin(step / 300 + turn) / 4 + Math.sin(step / 7) / 200,
    lng: 79.5 + step / 10_000,
  }));

/**
 * Paths run from longitude 79.5 to just under 80.5, so this centre lies in their middle.
 */
export const pathView = { center: { lat: 19, lng: 80 }, zoom: 10 };
