// Runs in the browser that orders.bench.ts opens.
import { range } from "es-toolkit";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import { now, toIsoTime } from "@/data/time";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { TestDriveTripReport } from "@/rental/orders/trips/TestDriveTripReport";

const HOUR = 3600;
/** Far longer than the drawing takes on any machine. */
const ADDRESS_MS = 10_000;

const end_date = now() - HOUR;
const start_date = end_date - 72 * HOUR;
const data = range(start_date, end_date, 30).map((time, step) => ({
  thing_id: 1,
  time,
  parameter_values: {
    lat: 13 + step / 1e5,
    long: 80 + Math.sin(step / 300) / 50,
    speed: step % 80,
    fuel: 60,
  },
}));
const Missions = range(start_date, end_date, 3 * HOUR).map((start, Id) => ({
  Id,
  StartDate: toIsoTime(start),
  EndDate: toIsoTime(start + HOUR),
}));

let addresses = 0;
globalThis.fetch = async (address) => {
  if (String(address).includes("reverse?")) {
    await new Promise((answered) => setTimeout(answered, ADDRESS_MS));
    addresses++;
  }
  return Response.json({ status: "success", data, Missions });
};

const page = { client_id: 1, application_id: 17, user_preferences: {} } as PageProps;
const parts = ['.drive-map [title="End"]', ".drive-charts svg", ".drive-table td"];

async function draw() {
  const start = performance.now();
  createRoot(document.body.appendChild(document.createElement("div"))).render(
    <ThemeProvider>
      <TestDriveTripReport
        page={page}
        order={{ order_id: 1, rent_status: "completed", start_date, end_date }}
        thingId={1}
      />
    </ThemeProvider>,
  );
  const isWaiting = () => addresses === 0 && performance.now() - start < 2 * ADDRESS_MS;
  const isDrawn = () => parts.every((part) => document.querySelector(part));
  while (!isDrawn() && isWaiting()) await new Promise((next) => setTimeout(next));
  if (!isDrawn() && addresses === 0) throw new Error(`The drive shows "${document.body.innerText}".`);
  return { ratio: addresses, time: performance.now() - start };
}

Object.assign(globalThis, { draw });
