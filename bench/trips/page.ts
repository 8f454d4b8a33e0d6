// Runs in the browser that trips.bench.ts opens.
import type { Mission } from "@/data/records";
import { lastDays, toIsoTime } from "@/data/time";
import { getTripsCatwiseColumns, tripFigures } from "@/fleet/trips/list/columns";
import { withFigures } from "@/fleet/trips/list/figures";
import type { TripsReply } from "@/fleet/trips/list/tags";
import { buildDescription } from "@/fleet/trips/worker";
import { titleBand } from "@/kit/report/blocks";
import { measure } from "../measure";

const attributes = ["sum", "avg", "min", "max", "initial", "snapshot"];

/** The platform sends every value of a parameter, and of a ratio only one. */
const aggregatesOf = (seed: number) =>
  Object.fromEntries(
    tripFigures[18].map(({ source }, place) => {
      const [key] = source!;
      const sent = key.includes("_p_") ? ["snapshot"] : attributes;
      return [
        key,
        Object.fromEntries(sent.map((name, at) => [name, ((seed * (place + at + 7)) % 99_991) / 100])),
      ];
    }),
  );

const Missions = Array.from({ length: 10_000 }, (_, place): Mission => ({
  Id: place,
  Devices: [place % 200],
  StartDate: toIsoTime(1_780_000_000 - place * 300),
  EndDate: toIsoTime(1_780_003_600 - place * 300),
  tags: [1],
  Details: { aggregate_data: aggregatesOf(place + 1000) },
}));
const text = JSON.stringify({ Missions, total_mission_count: Missions.length });
const reply = JSON.parse(text) as TripsReply;
const names = new Map(Array.from({ length: 200 }, (_, id) => [id, `Generator ${id}`]));
const columns = getTripsCatwiseColumns(18, {}).map(({ pdf_title, dataIndex }) => ({
  title: pdf_title,
  dataIndex,
}));

const take = () =>
  measure({
    work: () =>
      buildDescription(
        {
          pageType: "trips",
          ...withFigures(reply, 18),
          range: lastDays(7),
          skipped: 0,
          names,
          isTestDrive: false,
        },
        { band: titleBand({ title: "Trip Report" }), columns, hasGraph: true },
      ),
    against: () => JSON.parse(text),
  });

Object.assign(globalThis, { take });
