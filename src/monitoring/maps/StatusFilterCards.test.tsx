import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { StatusFilterCards } from "./StatusFilterCards";

afterEach(() => void vi.unstubAllGlobals());

/** Each tile bears the mark of its own state. */
const inWords = ["Running", "Stopped", "Not Connected"];

test.each([
  [575, ["3 Things", "1 Running", "0 Stopped", "2 Not Con."], inWords],
  [576, ["3 All Things", "1 Running", "0 Stopped", "2 Not Con."], inWords],
  [577, ["3 All Things", "1 Running", "0 Stopped", "2 Not Connected"], []],
])("at %i px", (width, names, marks) => {
  vi.stubGlobal("innerWidth", width);
  render(
    <StatusFilterCards
      names={{ all_things: "All Things" }}
      phoneNames={{ all_things: "Things" }}
      total={3}
      lists={{ latestRcvd: [], onlineDgs: [1], switchOffDgs: [], offlineDgs: [2, 3] }}
      activeKpi="running"
      kpiOnClick={noop}
    />,
  );
  for (const name of names) screen.getByRole("button", { name });
  expect(textsOf(".status-dot")).toEqual(marks);
});

test("things that are connected or not have no card for those that stand still", () => {
  const lists = { latestRcvd: [], onlineDgs: [1], switchOffDgs: [], offlineDgs: [2, 3] };
  const names = { all_things: "All Meters", running: "Online", offline: "Offline" };
  const shown = { names, total: 3, lists, activeKpi: "running", kpiOnClick: noop };
  render(<StatusFilterCards {...shown} neverStop />);
  const cards = screen.getAllByRole("button").map(({ textContent }) => textContent);
  expect(cards).toEqual(["3All Meters", "1Online", "2Offline"]);
});
