import { RequestFailure } from "@/data/requests/RequestFailure";
import type { Position } from "./geometry";

/** Where the user is. Rejects without a permission or a signal. */
export const ownPosition = () =>
  new Promise<Position>((resolve, reject) => {
    const fail = () => reject(new RequestFailure("failed", "This device doesn't know its place."));
    if (!navigator.geolocation) return fail();
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      fail,
      { enableHighAccuracy: true, timeout: 15_000 },
    );
  });
