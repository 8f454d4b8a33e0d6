// Runs in a browser that fleet-map.bench.ts opens.
import * as L from "leaflet";
import "leaflet/dist/leaflet.css";
import { drawn } from "../drawn";
import { newPlace } from "../map/things";
import { pathAt, pathView, vehiclesAt } from "./fleet";

const map = L.map(newPlace(), { center: [19, 80], zoom: 5 });
const markers = vehiclesAt(0).map((vehicle) =>
  L.marker(vehicle, { icon: L.icon({ iconUrl: vehicle.icon, iconSize: [34, 42] }) }).addTo(map),
);
let line: L.Polyline | undefined;
let turn = 0;

function move() {
  // Markers and vehicles are paired by their index, so vehiclesAt has to keep its order from turn
  // to turn.
  for (const [index, vehicle] of vehiclesAt(++turn).entries()) markers[index]!.setLatLng(vehicle);
}

function drawPaths(count: number) {
  // Empties the list as it removes them, so later calls find none. A move() after this has no
  // marker left and fails.
  for (const marker of markers.splice(0)) marker.remove();
  // No line yet means the first path, so the view is set once.
  if (!line) map.setView(pathView.center, pathView.zoom, { animate: false });
  for (let path = 0; path < count; path++)
    drawn(() => {
      line?.remove();
      line = L.polyline(pathAt(turn++)).addTo(map);
    });
}

Object.assign(globalThis, { move, drawPaths });
