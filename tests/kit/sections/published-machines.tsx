/*
 * Shows the published generator, activity, graph and map components with sample data, and renders
 * several of them without props as well. The fixed samples carry set dates, while the runs of the
 * waterfall graph and the times of the activities are counted back from the moment the module
 * loads. The allowed command statuses are one object shared by the icon, the list rows and the
 * panel.
 */
import { ControlPanelIcon } from "@/kit/published/generator/ControlPanelIcon";
import type { CommandStatuses } from "@/kit/generator/remote-control";
import { ActivityPanel } from "@/kit/published/ActivityPanel";
import { FuelLevel } from "@/kit/published/FuelLevel";
import { ListView } from "@/kit/published/generator/ListView";
import type { PanelData } from "@/kit/published/generator/panel-data";
import { PanelComponent } from "@/kit/published/generator/PanelComponent";
import { MapGoogle } from "@/kit/published/MapGoogle";
import { WaterFallGraph } from "@/kit/published/WaterFallGraph";
import { Piece, Pieces } from "../Piece";

const allowed: CommandStatuses = { dg_start: { status: "allowed" }, dg_stop: { status: "allowed" } };

/**
 * The times here are ready-made text except lastTripDetails.date, a number: read as Unix seconds,
 * 1_773_300_000 is 12 Mar 2026, 07:20 UTC.
 */
const panel: PanelData = {
  thingValue: { thing_name: "Genset 125 kVA", date: "12 Mar 2026, 10:42" },
  dgStatus: "1",
  commandStatus: allowed,
  runningStatus: "Running",
  tankData: { tank_capacity: 200, tank_level: 40 },
  estimatedRunhourLastFuelFilledValue: [{ name: "Estimated Runhour", value: "6 Hrs 20 Mins" }],
  lastFuelFilledTime: "10 Mar 2026, 08:15",
  lifetimeRunhourDataValue: [{ name: "Lifetime Runhour", value: "1204:30 Hrs" }],
  lastTripDetails: { heading: "Last Run", date: 1_773_300_000 },
};

/**
 * Unix time in whole seconds, taken once at load, so a new render does not move the activities or
 * the runs.
 */
const now = Math.floor(Date.now() / 1000);
const DAY = 86_400;
/**
 * Steps back whole days in seconds, turns the result into milliseconds for Date and keeps the UTC
 * day, the first ten characters of the ISO text. With now on 12 Mar 2026, run(1, "08:00", "09:30")
 * goes from 2026-03-11T08:00:00Z to 2026-03-11T09:30:00Z. Both ends get the same day, so upto has
 * to be later than from and a run cannot cross midnight.
 */
const run = (daysAgo: number, from: string, upto: string, series_name?: string) => {
  const date = new Date((now - daysAgo * DAY) * 1000).toISOString().slice(0, 10);
  return { StartDate: `${date}T${from}:00Z`, EndDate: `${date}T${upto}:00Z`, series_name };
};

/**
 * The map places its stations by Math.floor(index / 2): the first two share latitude 18.52 and the
 * third sits at 18.53, which gives both overlapping markers and a line with some length. The
 * second activity is 9000 seconds, or two and a half hours, older than the first.
 */
export default function PublishedMachines() {
  return (
    <Pieces>
      <Piece name="ControlPanelIcon, FuelLevel">
        <ControlPanelIcon dgStatus="1" thingCommandStatus={allowed} />
        <ControlPanelIcon />
        <FuelLevel />
      </Piece>
      <Piece name="ListView">
        <ListView
          data={[
            { key: 1, name: "Old dg", time: 1_773_300_000, dgStatus: "1", commandStatus: allowed },
            { key: 2, name: "DG-DEMO-2", dgStatus: "2" },
            { key: 3, name: "alpha", time: 1_773_200_000, dgStatus: "0", commandStatus: allowed },
          ]}
        />
      </Piece>
      <Piece name="PanelComponent">
        <PanelComponent data={panel} closeEnabled />
      </Piece>
      <Piece name="ListView, PanelComponent: without props">
        <ListView />
        <PanelComponent />
      </Piece>
      <Piece name="ActivityPanel">
        <ActivityPanel
          type={[{ id: 2, name: "activity" }]}
          selectedTab={2}
          viewMore
          data={["Generator Started", "PM<sub>2.5</sub> above its limit"].map((event, index) => ({
            name: `Generator ${index + 1}`,
            event,
            type: 2,
            tags: ["Activity"],
            date: now - index * 9000,
          }))}
        />
      </Piece>
      <Piece name="WaterFallGraph">
        <WaterFallGraph
          missions={[
            run(0, "01:00", "02:30"),
            run(1, "08:00", "09:30"),
            run(1, "14:15", "16:00", "Mains"),
            run(4, "10:03", "23:59"),
          ]}
          color={["#195594", "#ff8500"]}
          xAxisFormat="DD MMM"
          yAxisFormat="HH:mm"
        />
      </Piece>
      <Piece name="MapGoogle: a line, and things at one place">
        <div style={{ height: 360 }}>
          <MapGoogle
            isPolilineTrue
            mapPointers={["ff8500", "2497aa", "00b050"].map((colorId, index) => ({
              id: index,
              hoverText: `Station ${index + 1}`,
              lat: 18.52 + Math.floor(index / 2) * 0.01,
              lng: 73.86,
              colorId,
            }))}
            legends={[{ name: "Good", color: "#00b050" }]}
          />
        </div>
      </Piece>
    </Pieces>
  );
}
