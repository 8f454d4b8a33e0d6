// Runs in the browser that map-page.bench.ts opens.
import { memoize } from "es-toolkit";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { now } from "@/data/time";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { GenericMapView } from "@/monitoring/maps/generic/GenericMapView";
import { newestFeed } from "../dashboard/feed";
import { fleetOf, valuesOf } from "../dashboard/fleet";
import { drawn } from "../drawn";

const fleets = memoize(fleetOf);

/** As a user finds it at first: the list open, and no pins grouped. */
async function show(count: number) {
  globalThis.fetch = async () =>
    ({ status: 200, headers: new Headers(), json: async () => fleets(count) }) as unknown as Response;
  const place = document.body.appendChild(document.createElement("div"));
  const root = createRoot(place);
  const history = { location: { search: "" }, push: go, replace: go };
  const page = {
    client_id: 1,
    application_id: 16,
    history,
    user_preferences: { timezone: "UTC" },
    getRemoteAccess: () => true,
    getRemoteLockAccess: () => true,
  } as unknown as PageProps;

  function go(path: string) {
    const search = path.replace(/^[^?]*/, "");
    const location = { pathname: getPagePath(page, "map-view", true), search, hash: "" };
    history.location = location;
    root.render(
      <ThemeProvider>
        <GenericMapView {...page} location={location} />
      </ThemeProvider>,
    );
  }

  drawn(() => go("/map-view"));
  while (!place.querySelector(".leaflet-marker-icon")) await new Promise((next) => setTimeout(next));
  drawn(() => undefined);
  const close = () => {
    flushSync(() => root.unmount());
    place.remove();
  };
  return { place, feed: newestFeed(), close };
}

let last: { count: number; map: Awaited<ReturnType<typeof show>> } | undefined;

/** One map at a time: another would be laid out and painted with it. */
async function shown(count: number) {
  if (last?.count !== count) {
    last?.map.close();
    last = { count, map: await show(count) };
  }
  return last.map;
}

let turn = 0;

Object.assign(globalThis, {
  open: async () => (await show(2000)).close(),
  read: (
    (text: string) => () =>
      JSON.parse(text)
  )(JSON.stringify(fleets(2000))),

  /** A machine starts or stops: other messages wait for the flush, and cost nothing here. */
  async receive(count: number) {
    const { feed } = await shown(count);
    const thing_id = 1 + (++turn % count);
    const mc_st = Number(feed["rows"].find((row) => row.thing_id === thing_id)!.OnOffStatus !== "1");
    const message = {
      thing_id,
      time: now(),
      type: "raw" as const,
      data: { ...valuesOf(thing_id, turn), mc_st },
    };
    return drawn(() =>
      feed["handleData"]({ raw_data: [message], hr_data: [], day_data: [], event_data: [] }),
    );
  },

  /** Types a letter or takes it back; either way the list has more rows than are in sight. */
  async type(count: number) {
    const box = (await shown(count)).place.querySelector<HTMLInputElement>("#map_thing_filter input")!;
    // Past React's own setter, as a key does it.
    Reflect.set(HTMLInputElement.prototype, "value", box.value === "gen" ? "gene" : "gen", box);
    return drawn(() => box.dispatchEvent(new Event("input", { bubbles: true })));
  },
});
