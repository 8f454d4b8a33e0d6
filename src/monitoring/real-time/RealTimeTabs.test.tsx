import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { SubViewProps } from "../pieces/sub-view-props";
import { genericTabs, type TabsOptions } from "./panels";
import { RealTimeTabs } from "./RealTimeTabs";

vi.mock("./ActivitySide", () => ({ ActivitySide: () => null }));

const options: TabsOptions = {
  panels: { engine: () => "Engine's dials", generator: () => "Generator's dials", mains: () => null },
  engineKeys: ["fuel"],
};

function viewOf(data: object, OnOffStatus = "1", tabs = options) {
  const thing = { id: 1, name: "DG 1", category: 18 };
  const page = { user_preferences: {} };
  const subject = { page, thing, row: { thing_id: 1, time: 1, data, OnOffStatus }, digest: {} };
  return <RealTimeTabs {...(subject as unknown as SubViewProps)} options={tabs} />;
}

test("the part in sight stays when a message brings values of another one", () => {
  const { rerender } = render(viewOf({ volt: 230 }));
  rerender(viewOf({ volt: 230, fuel: 40 }));
  expect(screen.getByText("Engine")).toBeTruthy();
  expect(screen.getByText("Generator's dials")).toBeTruthy();
});

test("only the dials of a silent set stand under the time of their values", () => {
  const { rerender } = render(viewOf({ volt: 230 }));
  expect(screen.queryByText(/^Last values/)).toBeNull();
  rerender(viewOf({ volt: 230 }, "2"));
  expect(screen.getByText(/^Last values \(0?1 Jan 1970/)).toBeTruthy();
});

test("a part of which nothing is measured says so", () => {
  render(viewOf({ mc_st: 1 }, "1", genericTabs));
  expect(screen.getByText("No Data Found")).toBeTruthy();
});
