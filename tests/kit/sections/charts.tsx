/*
 * Draws the charts, heatmaps, tabs and report export on made-up data that is computed rather than
 * fetched. Curves come from wave, and the heatmaps from fixed patterns counted back from the time
 * of loading. Pieces that react to clicks are small components with their own state, so a click
 * redraws only that piece and not the large chart at the end.
 */
import { useState } from "react";
import { cloneDeep } from "es-toolkit";
import { AntButton } from "@/kit/controls/AntButton";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { CalendarHeatmap } from "@/kit/charts/CalendarHeatmap";
import { HourlyHeatmap } from "@/kit/charts/HourlyHeatmap";
import { TwinTabs } from "@/kit/controls/TwinTabs";
import { Report } from "@/kit/files/data-export/Report";
import { sampleReport } from "@/kit/files/data-export/sample-report";
import { Piece, Pieces } from "../Piece";

/**
 * Months count from 0, so this is 1 March, 00:30 UTC, or 06:00 in India.
 */
const start = Date.UTC(2026, 2, 1, 0, 30);
/**
 * Gives pairs of a time in milliseconds and a value with one decimal. With height 40 and no shift
 * the first value is (0 + 1.2) * 40 = 48, and none falls below 8. Points 25, 65, 105 and so on are
 * null, which leaves gaps; they depend on the index alone, so a shift moves the curve but not the
 * gaps.
 */
const wave = (points: number, minutes: number, height: number, shift = 0) =>
  Array.from({ length: points }, (_, index) => [
    start + index * minutes * 60_000,
    index % 40 === 25 ? null : Math.round((Math.sin((index + shift) / 7) + 1.2) * height * 10) / 10,
  ]);

/**
 * Cloned in depth because the lines below write into nested objects. Without the copy they would
 * also change the default description, which is drawn unaltered further down.
 */
const trend = cloneDeep(defaultGraphData.graph_data);
trend.config.chart.height = 220;
trend.config.yAxis.title.text = "Litres";
trend.config.legend.enabled = true;

function LiveTrend() {
  // Each click moves both curves on by five points while their times stay put. 96 points at 15
  // minutes make one day.
  const [turn, setTurn] = useState(0);
  return (
    <>
      <GraphHighcharts
        graphData={{
          config: trend.config,
          series_data: [
            { name: "Fuel Level", data: wave(96, 15, 40, turn) },
            { name: "Generator 2", data: wave(96, 15, 25, turn + 9) },
          ],
        }}
      />
      <AntButton onClick={() => setTurn(turn + 5)}>Next values</AntButton>
    </>
  );
}

/**
 * In seconds, unlike the milliseconds of wave, and fixed when the module loads.
 */
const now = Math.floor(Date.now() / 1000);
const DAY = 86_400;
/**
 * The values rise from band to band, and the texts are HTML, so a plain angle bracket has to be
 * escaped in them.
 */
const bands = [
  { value: 0, color: "#781D0F", text: "&lt;60%" },
  { value: 60, color: "#EE492F", text: "90-60%" },
  { value: 90.01, color: "#FC941D", text: "&gt;90%" },
  { value: 100, color: "#50D99E", text: "<b>100%</b>" },
];

/**
 * A click in the calendar sets the day from which the hourly values are built, so the date it
 * reports has to be in seconds too. The window's width is read while drawing; resizing alone does
 * not change the number of months.
 */
function Availability() {
  const [day, setDay] = useState(now);
  // Runs backwards from now, one entry a day. 150 entries reach beyond the 140 days shown, so the
  // calendar has data up to its first day.
  const days = Array.from({ length: 150 }, (_, index) => ({
    time: now - index * DAY,
    value: [100, 97, 75, 100, 20][index % 5]!,
  }));
  // Taking off the remainder goes back to midnight UTC: 1,000,000 becomes 950,400, and the next
  // entry is at 954,000. Only the hours from 0 to 13 get a value, so the rest of the day has no
  // data.
  const hours = Array.from({ length: 14 }, (_, index) => ({
    time: day - (day % DAY) + index * 3600,
    value: [100, 95, 61, 3][index % 4]!,
    tooltip_text: "Data Availability: 95%",
  }));
  return (
    <>
      <Piece name="CalendarHeatmap" wide>
        <CalendarHeatmap
          startDate={now - 140 * DAY}
          endDate={now}
          data={days}
          colors={bands}
          legendStyle="custom_1"
          showMonth={window.innerWidth < 576 ? 2 : 3}
          monthSpace={window.innerWidth < 576 ? 20 : 40}
          onDateClick={({ date }) => setDay(date)}
        />
      </Piece>
      <Piece name="HourlyHeatmap" wide>
        <HourlyHeatmap
          day={day}
          data={hours}
          colors={bands}
          avgDataAvailabilityPercent="97.50%"
          defaultTooltipText="No Data"
          footerText="Hourly Data Avalability %"
        />
      </Piece>
    </>
  );
}

function Tabs() {
  // The first two tab bars share this value, so a click in one moves both; the third is drawn
  // without props.
  const [tab, setTab] = useState<string | number>("assigned");
  const tabs = [
    { value: "assigned", name: "Assigned Devices" },
    { value: "unassigned", name: "Unassigned Devices" },
  ];
  return (
    <Piece name="TwinTabs">
      <TwinTabs tab_array={tabs} value={tab} onChange={setTab} />
      <TwinTabs tab_array={tabs} value={tab} onChange={setTab} noColor />
      <TwinTabs />
    </Piece>
  );
}

function Files() {
  // Undefined until a button is pressed, so no report is mounted at first. The format is also the
  // report's key: going from csv to pdf discards the first report and mounts a fresh one, whereas
  // pressing the same button twice changes nothing.
  const [format, setFormat] = useState<"csv" | "xlsx" | "pdf">();
  const [done, setDone] = useState("");
  return (
    <Piece name="Report">
      {(["csv", "xlsx", "pdf"] as const).map((one) => (
        <AntButton key={one} onClick={() => setFormat(one)}>
          {one}
        </AntButton>
      ))}
      {format && (
        <Report
          key={format}
          report_data={{ ...sampleReport, report_format: format }}
          onReportDone={() => setDone(`${format} written`)}
        />
      )}
      <p>{done}</p>
    </Piece>
  );
}

/**
 * Holds no state itself, so the 100,000 points of the last chart, one a minute for about 69 days,
 * are not computed again when a piece above changes. Availability brings its own two cards and
 * therefore stands here without one.
 */
export default function Charts() {
  return (
    <Pieces>
      <Piece name="GraphHighcharts">
        <LiveTrend />
      </Piece>
      <Piece name="GraphHighcharts: the default description">
        <GraphHighcharts graphData={defaultGraphData.graph_data} />
      </Piece>
      <Piece name="GraphHighcharts: columns">
        <GraphHighcharts
          graphData={{
            config: {
              chart: { type: "column", height: 220 },
              xAxis: { categories: ["Mon", "Tue", "Wed", "Thu"] },
            },
            series_data: [
              { name: "Energy", data: [12, 18, 9, 14] },
              { name: "Mains", data: [8, 11, 12, 4] },
            ],
          }}
        />
      </Piece>
      <Piece name="GraphHighcharts: pie">
        <GraphHighcharts
          graphData={{
            config: { chart: { type: "pie", height: 220 } },
            series_data: [
              {
                name: "Things",
                data: [
                  ["Running", 12],
                  ["Stopped", 30],
                  ["Not Connected", 4],
                  ["Fault", 2],
                ],
              },
            ],
          }}
        />
      </Piece>
      <Piece name="GraphHighcharts: gauge">
        <GraphHighcharts
          graphData={{
            config: {
              chart: { type: "gauge", height: 220 },
              pane: {
                startAngle: -120,
                endAngle: 120,
                background: [{ backgroundColor: "transparent", borderWidth: 0 }],
              },
              yAxis: {
                min: 0,
                max: 10,
                plotBands: [
                  { from: 0, to: 6, color: "#55BF3B" },
                  { from: 6, to: 10, color: "#DF5353" },
                ],
              },
            },
            series_data: [{ name: "bar", data: [4.2] }],
          }}
        />
      </Piece>
      <Piece name="GraphHighcharts: nothing to draw">
        <GraphHighcharts />
      </Piece>
      <Tabs />
      <Files />
      <Availability />
      <Piece name="GraphHighcharts: 100,000 points" wide>
        <GraphHighcharts
          graphData={{
            config: { ...trend.config, timezone: "Asia/Kolkata" },
            series_data: [{ name: "Load", data: wave(100_000, 1, 40) }],
          }}
        />
      </Piece>
    </Pieces>
  );
}
