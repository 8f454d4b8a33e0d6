import { render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { RowCard } from "./RowCard";

test("a card says all of its row, opens it, and leaves its buttons their own work", async () => {
  const done: string[] = [];
  const edit = <button onClick={() => done.push("edit")}>Edit</button>;
  const parts = {
    ...{ picture: "A", caption: "Mills, Pune", corner: "Running", children: "Serviced today", actions: edit },
    facts: [["Load", "40 kW"], false, ["Fuel", "62 %"]] as const,
  };
  const { rerender } = render(<RowCard {...parts} title="DG 1" onOpen={() => done.push("open")} />, {
    wrapper: MemoryRouter,
  });
  const said = ["ADG 1RunningMills, PuneLoad40 kWFuel62 %Serviced todayEdit"];
  expect(textsOf("article")).toEqual(said);
  await press("DG 1");
  await press("Edit");
  expect(done).toEqual(["open", "edit"]);

  rerender(<RowCard {...parts} title="DG 1" to="/things/1" />);
  expect(textsOf("article")).toEqual(said);
  expect(screen.getByText("DG 1").getAttribute("href")).toBe("/things/1");

  // Whoever may not open it has nothing to press but its buttons.
  rerender(<RowCard {...parts} title="DG 1" />);
  expect(textsOf("article")).toEqual(said);
  expect(textsOf("article :is(a, button)")).toEqual(["Edit"]);
});
