import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { SubViewProps } from "../pieces/sub-view-props";
import type { TabsOptions } from "./panels";
import { RealTimeTabs } from "./RealTimeTabs";

vi.mock("./ActivitySide", () => ({ ActivitySide: () => null }));

test("the part in sight stays when a message brings values of another one", () => {
  const options: TabsOptions = {
    panels: { engine: () => "Engine's dials", generator: () => "Generator's dials", mains: () => null },
    engineKeys: ["fuel"],
  };
  const viewOf = (data: object) => {
    const thing = { id: 1, name: "DG 1", category: 18 };
    const page = { user_preferences: {} };
    const subject = { page, thing, row: { thing_id: 1, time: 1, data }, digest: {} };
    return <RealTimeTabs {...(subject as unknown as SubViewProps)} options={options} />;
  };
  const { rerender } = render(viewOf({ volt: 230 }));
  rerender(viewOf({ volt: 230, fuel: 40 }));
  expect(screen.getByText("Engine")).toBeTruthy();
  expect(screen.getByText("Generator's dials")).toBeTruthy();
});
