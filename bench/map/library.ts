// Runs in a browser that map.bench.ts opens.
import * as L from "leaflet";
import { newPlace, thingsAt } from "./things";

const map = L.map(newPlace(), { center: [19, 80], zoom: 5 });
const markers = thingsAt(0).map((thing) =>
  L.marker(thing, { icon: L.icon({ iconUrl: thing.icon, iconSize: [34, 42] }) }).addTo(map),
);
let turn = 0;

function move() {
  for (const [index, thing] of thingsAt(turn++).entries()) markers[index]!.setLatLng(thing);
}

Object.assign(globalThis, { move });
