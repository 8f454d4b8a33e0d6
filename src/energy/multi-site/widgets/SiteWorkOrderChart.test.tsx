import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { readIsoTime } from "@/data/time";
import { SiteWorkOrderChart } from "./SiteWorkOrderChart";

interface Chart {
  graphData: { config: { xAxis: { categories: string[] } }; series_data: { name: string; data: number[] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { config, series_data } }: Chart) =>
    [config.xAxis.categories, ...series_data.map(({ name, data }) => [name, ...data])].join(" | "),
}));

test("each day has its raised and its closed work orders, and the legend adds them up", () => {
  const values = [
    { day: readIsoTime("2026-03-01"), ticket_created: 3, ticket_closed: 1 },
    { day: readIsoTime("2026-03-04"), ticket_created: 2, ticket_closed: 0 },
  ];
  const { container } = render(<SiteWorkOrderChart values={values} />);
  expect(container.textContent).toBe(
    "Tickets Created5Tickets Closed (of these)1" +
      "01 Mar,04 Mar | Ticket Created,3,2 | Ticket Closed (of these),1,0",
  );
});
