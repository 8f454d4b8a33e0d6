import type { ReactNode } from "react";
import { render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { BackButton } from "./BackButton";
import { CloseButton } from "./CloseButton";
import { ExpandButton } from "./ExpandButton";
import { MoreMenu } from "./MoreMenu";

type Draw = (act: () => void) => ReactNode;

test.each<[string, Draw]>([
  ["Back", (act) => <BackButton onClick={act} />],
  ["Close details", (act) => <CloseButton label="Close details" onClick={act} />],
  ["Trends of DG 1", (act) => <ExpandButton name="DG 1" onClick={act} />],
])("a press on %s does the work of its page", async (name, draw) => {
  const done: string[] = [];
  render(draw(() => done.push(name)));
  await press(name);
  expect(done).toEqual([name]);
});

test("the arrow before a heading leads to the address that it is given", () => {
  render(<BackButton to="/devices?tab=assigned" />, { wrapper: MemoryRouter });
  expect(document.querySelector("a")!.getAttribute("href")).toBe("/devices?tab=assigned");
});

test("the dots of a row open its menu, unless the user may do none of it", async () => {
  const done: string[] = [];
  const items = ["Edit", "Delete"].map((label) => ({ key: label, label, disabled: label === "Edit" }));
  const menu = (disabled: boolean) => (
    <MoreMenu label="Actions for DG 1" {...{ items, disabled }} onChoose={(key) => done.push(key)} />
  );
  const { rerender } = render(menu(true));
  await press("Actions for DG 1");
  expect(textsOf("[role=menuitem]")).toEqual([]);
  rerender(menu(false));
  await press("Actions for DG 1");
  expect(textsOf("[role=menuitem]")).toEqual(["Edit", "Delete"]);
  await press("Edit");
  await press("Delete");
  expect(done).toEqual(["Delete"]);
});
