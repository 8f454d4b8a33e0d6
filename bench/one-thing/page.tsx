// Runs in the browser that one-thing.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { RealTimeViewTemplate17 } from "@/monitoring/real-time/RealTimeViewTemplate17";
import { newestFeed } from "../dashboard/feed";
import { fleetOf } from "../dashboard/fleet";

const CHANGES = 20;
const fleet = fleetOf(2000);
let lists = 0;
globalThis.fetch = async (address) => {
  if (/\/things\/list/.test(String(address))) lists++;
  return { status: 200, headers: new Headers(), json: async () => fleet } as unknown as Response;
};

const root = createRoot(document.body.appendChild(document.createElement("div")));
const page = {
  client_id: 1,
  application_id: 16,
  user_preferences: { timezone: "UTC" },
  getRemoteAccess: () => true,
  getRemoteLockAccess: () => true,
} as unknown as PageProps;

async function show(thing_id: number) {
  const location = { pathname: "/real-time", search: `?thing_id=${thing_id}`, hash: "" };
  flushSync(() =>
    root.render(
      <ThemeProvider>
        <RealTimeViewTemplate17 {...page} location={location} />
      </ThemeProvider>,
    ),
  );
  while (!document.querySelector(".gauge-block")) await new Promise((next) => setTimeout(next));
  return newestFeed()["live"].socket;
}

/** What the changes cost beyond the one list and the one socket of the first machine. */
async function change() {
  const sockets = new Set([await show(1)]);
  if (lists !== 1) throw new Error(`The first machine took ${lists} lists.`);
  const start = performance.now();
  for (let turn = 0; turn < CHANGES; turn++) sockets.add(await show(2 + turn));
  return { ratio: (lists - 1 + sockets.size - 1) / CHANGES, time: (performance.now() - start) / CHANGES };
}

Object.assign(globalThis, { change });
