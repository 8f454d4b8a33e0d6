import { fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { expect, test } from "vitest";
import type { ParameterDetail } from "@/data/records";
import { press, textsOf, type } from "@/kit/fake-user";
import { draftOf, type ThingDraft } from "../draft/draft";
import { Parameters } from "./Parameters";

test("all that a device reads can be found and ticked, also beyond the first eighteen parameters", async () => {
  const general = Array.from({ length: 20 }, (_, at) => ({ key: `p${at}`, name: `Phase ${at}`, order: at }));
  const parameter_details = [
    ...general,
    { key: "trip", name: "Trip", type: "fault", order: 30 },
    { key: "sum", name: "Total", source: "derived_optional", derived_from: ["p18", "p19"], order: 31 },
  ] as ParameterDetail[];
  let draft: ThingDraft = draftOf(undefined, { id: 2, name: "Meter", parameter_details });
  function Page() {
    const [now, change] = useState(draft);
    draft = now;
    return <Parameters setup={now} catalogue={now.catalogue} edit_mode change={change} />;
  }
  render(<Page />);
  const listed = () => document.querySelector("ul.thing-parameters")!.children.length;
  expect([listed(), ...textsOf("h3")]).toEqual([18, "General Parameters (0/20)", "Fault Parameters (0/1)"]);
  await press("View More (2)");
  expect(listed()).toBe(20);
  await press("View Less");
  fireEvent.click(screen.getAllByLabelText("Select All")[0]!);
  expect(draft.selection).toEqual({ general: general.map(({ key }) => key), fault: [] });
  expect(textsOf(".thing-editor-tags > *")).toEqual(["Total"]);
  type("Search Parameters", "phase 19");
  await press("Phase 19");
  type("Search Parameters", "trip");
  expect(textsOf(":is(.thing-parameters label, .thing-hint)")).toEqual([
    "No parameter matches the search.",
    "Trip",
  ]);
  type("Search Parameters", "");
  expect(textsOf("h3")).toEqual(["General Parameters (19/20)", "Fault Parameters (0/1)"]);
  // Those that are ticked already stay so, until all are.
  const pressAll = () => {
    fireEvent.click(screen.getAllByLabelText("Select All")[0]!);
    return textsOf("h3")[0];
  };
  expect([pressAll(), pressAll()]).toEqual(["General Parameters (20/20)", "General Parameters (0/20)"]);
});
