import type { Position } from "./geometry";

/** Where the user is. Rejects without a permission or a signal. */
export const ownPosition = () =>
  new Promise<Position>((resolve, reject) => {
    if (!navigator.geolocation) throw new Error("This device doesn't know its place.");
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      reject,
      { enableHighAccuracy: true, timeout: 15_000 },
    );
  });
