// Runs in the browser that dashboard.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import { defaultDgPlanDescription } from "@/data/access";
import type { ThingsListResponse } from "@/data/records";
import { now } from "@/data/time";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { MachinesDashboard } from "@/monitoring/dashboards/machines/MachinesDashboard";
import { generatorOptions } from "@/monitoring/pieces/machines/generator-options";
import { drawn } from "../drawn";
import { newestFeed } from "./feed";
import { answerFor, fleetOf, valuesOf } from "./fleet";

const fleet = fleetOf(2000);
// Ids 1 to 20 of the small fleet are in this one too, so one answer serves both dashboards. It has
// to be in place before the first show().
globalThis.fetch = answerFor(fleet);

const page = {
  client_id: 1,
  application_id: 16,
  location: { pathname: "/dashboard", search: "", hash: "" },
  user_preferences: { timezone: "UTC" },
  plan_description: defaultDgPlanDescription,
  getRemoteAccess: () => true,
  getRemoteLockAccess: () => true,
} as unknown as PageProps;

function show(given: ThingsListResponse) {
  const place = document.body.appendChild(document.createElement("div"));
  const root = createRoot(place);
  const count = given.things!.length;
  drawn(() =>
    root.render(
      <ThemeProvider>
        <MachinesDashboard page={page} options={generatorOptions} given={given} />
      </ThemeProvider>,
    ),
  );
  // Taken right after the draw that opened it: once another dashboard is shown, newestFeed returns
  // that one's feed.
  const feed = newestFeed();
  let turn = 0;
  return {
    receive() {
      // Goes round the ids: with a count of 20, turns 1 to 19 reach ids 2 to 20, and turn 20 comes
      // back to 1.
      const thing_id = 1 + (++turn % count);
      const message = { thing_id, time: now(), type: "raw" as const, data: valuesOf(thing_id, turn) };
      return drawn(() =>
        feed["handleData"]({ raw_data: [message], hr_data: [], day_data: [], event_data: [] }),
      );
    },
    scroll() {
      const list = place.querySelector(".long-list")!;
      return drawn(() => {
        // Moves on by 120 and wraps below 1,000, so in a long enough list 960 is followed by 80
        // and no call stays in place.
        list.scrollTop = (list.scrollTop + 120) % 1000;
        // The browser sends its own scroll event only with the next frame, which would be after
        // the timed draw.
        list.dispatchEvent(new Event("scroll"));
      });
    },
    close() {
      flushSync(() => root.unmount());
      place.remove();
    },
  };
}

const small = show(fleetOf(20));
const large = show(fleet);
const text = JSON.stringify(fleet);

Object.assign(globalThis, { small, large, open: () => show(fleet).close(), read: () => JSON.parse(text) });
