import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import { StatusFilterCards } from "./StatusFilterCards";

afterEach(() => void vi.unstubAllGlobals());

test.each([
  [575, ["3 Things", "1 Running", "0 Stopped", "2 Not Con."], 3],
  [576, ["3 All Things", "1 Running", "0 Stopped", "2 Not Con."], 3],
  [577, ["3 All Things", "1 Running", "0 Stopped", "2 Not Connected"], 0],
])("at %i px", (width, names, marks) => {
  vi.stubGlobal("innerWidth", width);
  const { container } = render(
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
  expect(container.querySelectorAll(".status-dot")).toHaveLength(marks);
});
