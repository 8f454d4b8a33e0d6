// Runs in a browser that fleet-map.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import { now } from "@/data/time";
import { FleetMapView } from "@/fleet/maps/FleetMapView";
import { FleetMapGoogle } from "@/kit/maps/FleetMapGoogle";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { newestFeed } from "../dashboard/feed";
import { drawn } from "../drawn";
import { newPlace } from "../map/things";
import { pathAt, pathView, thingsOf, vehiclesAt } from "./fleet";

const reply = { status: "success", things: thingsOf(now()), things_categories: [] };
globalThis.fetch = async () =>
  ({ status: 200, headers: new Headers(), json: async () => reply }) as unknown as Response;

const location = { pathname: "/fleet/map-view", search: "", hash: "" };
const page = { client_id: 1, application_id: 16, location, history: { location }, user_preferences: {} };

const place = newPlace();
const root = createRoot(place);
root.render(
  <ThemeProvider>
    <FleetMapView {...(page as unknown as PageProps)} />
  </ThemeProvider>,
);
let turn = 0;

async function move() {
  // The view draws its markers only after its request is answered, so the first call waits here
  // until there is something to move.
  while (!place.querySelector(".leaflet-marker-icon")) await new Promise((next) => setTimeout(next));
  turn++;
  // Adding the turn gives each flush a later time than the one before, even if now() has not moved
  // on between them.
  const raw_data = vehiclesAt(turn).map(({ id, lat, lng }) => ({
    thing_id: id,
    time: now() + turn,
    type: "raw" as const,
    data: { lat, long: lng, mc_st: 1 },
  }));
  flushSync(() => newestFeed()["handleFlush"]({ raw_data, hr_data: [], day_data: [], event_data: [] }));
}

/**
 * Puts another map into the root in place of the fleet view, so moves have to be measured before
 * the first path. Within a batch React updates that one map with the new points, since the element
 * keeps its type and place.
 */
function drawPaths(count: number) {
  for (let path = 0; path < count; path++)
    drawn(() =>
      root.render(
        <FleetMapGoogle
          trip_drawer_visible
          isGrouped={false}
          latLngData={pathAt(turn++)}
          zoomLevel={pathView.zoom}
          centerValue={pathView.center}
        />,
      ),
    );
}

Object.assign(globalThis, { move, drawPaths });
