// Runs in a browser that map.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import { newPlace, thingsAt } from "./things";

const root = createRoot(newPlace());
let turn = 0;

const move = () => flushSync(() => root.render(<MapGoogleLive mapPointers={thingsAt(turn++)} />));

Object.assign(globalThis, { move });
