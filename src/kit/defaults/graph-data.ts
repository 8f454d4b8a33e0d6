import { userZone } from "@/data/time/zone";

const markers = (enabled: boolean, radius: number) => ({
  marker: { enabled, symbol: "circle", radius, states: { hover: { enabled: true } } },
});

const sampleStart = 1_576_302_345_000;
const sample = (name: string, color: string, values: (number | null)[]) => ({
  name,
  color,
  data: values.map((value, index) => [sampleStart + index * 100_000, value]),
});

/**
 * Where trend charts start from. Pages write the user's zone into `config.timezone`, copy
 * `graph_data` and change the copy.
 */
export const defaultGraphData = {
  graph_data: {
    config: {
      chart: { type: "area", zoomType: "x", height: 150 },
      title: { text: "", useHTML: true },
      subtitle: { text: "", useHTML: true },
      xAxis: {
        type: "datetime",
        crosshair: false,
        title: { text: "", useHTML: true, style: { fontSize: "11px" } },
        labels: { style: { fontSize: "10px" } },
      },
      yAxis: {
        type: "",
        title: { text: "" },
        offset: -10,
        labels: { style: { fontSize: "10px" } },
      },
      legend: { enabled: false, itemStyle: { fontSize: "10px" } },
      plotOptions: {
        area: markers(false, 2),
        arearange: markers(false, 1),
        line: markers(true, 1),
        spline: markers(true, 2),
        column: { pointPadding: 0.2, borderWidth: 0 },
        series: { fillOpacity: 0.3, animation: false },
      },
      tooltip: {
        shared: true,
        useHTML: true,
        backgroundColor: "#fff",
        valueDecimals: 20,
        headerFormat: '<span style="font-size:10px">{point.key}</span><table>',
        pointFormat:
          '<tr><td style="color:{series.color};padding:0">{series.name}: </td>' +
          '<td style="padding:0"><b>&nbsp;{point.y} </b></td></tr>',
        footerFormat: "</table>",
      },
      exporting: { enabled: false },
      credits: { enabled: false },
      responsive: {
        rules: [
          {
            condition: { maxWidth: 600 },
            chartOptions: { legend: { layout: "horizontal", align: "center", verticalAlign: "bottom" } },
          },
        ],
      },
      timezone: userZone(),
    },
    series_data: [
      sample("abc", "#fff000", [null, 5, 6, null, 3, 8, 1]),
      sample("abc-1", "#ddd", [2, null, 4, 7, null, 10, 3]),
      sample("abc-2", "#232323", [1, 3, null, 2, 9, null, 4]),
    ],
  },
};
