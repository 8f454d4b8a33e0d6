import { render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { PageHeading } from "@/kit/text/PageHeading";
import { BackButton } from "./BackButton";
import { MoreMenu } from "./MoreMenu";

test("the arrow before a heading leads to the address that it is given, or does what its page says", async () => {
  const { rerender } = render(<BackButton to="/devices?tab=assigned" />, { wrapper: MemoryRouter });
  expect(document.querySelector("a")!.getAttribute("href")).toBe("/devices?tab=assigned");
  const leave = vi.fn();
  rerender(<BackButton label="Back to the list" onClick={leave} />);
  await press("Back to the list");
  expect(leave).toHaveBeenCalledOnce();
  // The first line of a page that was opened from a list has it, too.
  rerender(
    <PageHeading title="DG 1" detail="KLV-5" back={{ label: "Back to the list", onClick: leave }}>
      <button type="button">Edit</button>
    </PageHeading>,
  );
  expect(textsOf("header")).toEqual(["DG 1 KLV-5Edit"]);
  await press("Back to the list");
  expect(leave).toHaveBeenCalledTimes(2);
});

test("a phone's page that was opened in place of another has an arrow back to it before its heading", () => {
  const headingAt = (state?: object) => {
    const { container, unmount } = render(
      <MemoryRouter initialEntries={[{ pathname: "/devices/7", state }]}>
        <PageHeading title="Pump 7" />
      </MemoryRouter>,
    );
    const arrow = container.querySelector("a")?.getAttribute("href");
    unmount();
    return arrow;
  };
  expect([headingAt({ openedFrom: "/devices?filter=make:3" }), headingAt()]).toEqual([
    "/devices?filter=make:3",
    undefined,
  ]);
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
