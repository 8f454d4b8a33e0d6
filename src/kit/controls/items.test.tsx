import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter, Route, Routes } from "react-router";
import { expect, test, vi } from "vitest";
import { pressBack } from "@/kit/fake-user";
import { phone } from "@/phone";
import { AntAlert } from "./AntAlert";
import { AntButton } from "./AntButton";
import { AntCollapse } from "./AntCollapse";
import { AntDropdown } from "./AntDropdown";
import { AntImage } from "./AntImage";
import { AntMenu } from "./AntMenu";
import { AntMenuItem } from "./AntMenuItem";
import { AntMenuItemGroup } from "./AntMenuItemGroup";
import { AntOption } from "./AntOption";
import { AntPanel } from "./AntPanel";
import { AntSelect } from "./AntSelect";
import { AntSteps } from "./AntSteps";
import { AntStepsItem } from "./AntStepsItem";
import { AntSubMenu } from "./AntSubMenu";
import { AntTabPane } from "./AntTabPane";
import { AntTabs } from "./AntTabs";
import { AntTimeline } from "./AntTimeline";
import { AntTimelineItem } from "./AntTimelineItem";
import { watchBack } from "./covers";
import { NewWindowLink, useWayBack } from "./NewWindowLink";
import { OutsideLink } from "./OutsideLink";

const nothing = false;

test.each([
  [
    "tabs",
    <AntTabs key="tabs" activeKey="faults">
      <AntTabPane tab="Trips" key="trips" />
      <AntTabPane tab="Faults" key="faults">
        3 faults
      </AntTabPane>
      {nothing}
    </AntTabs>,
    ["Trips", "Faults", "3 faults"],
  ],
  [
    "panels",
    <AntCollapse key="panels" defaultActiveKey="engine">
      <AntPanel header="Engine" key="engine">
        4.2 bar
      </AntPanel>
    </AntCollapse>,
    ["Engine", "4.2 bar"],
  ],
  [
    "timeline",
    <AntTimeline key="timeline">
      <AntTimelineItem label="09:00">Started</AntTimelineItem>
      <AntTimelineItem>Stopped</AntTimelineItem>
    </AntTimeline>,
    ["09:00", "Started", "Stopped"],
  ],
  [
    "steps",
    <AntSteps key="steps">
      <AntStepsItem title="Ordered" description="Today" />
    </AntSteps>,
    ["Ordered", "Today"],
  ],
  [
    "tabs of a list",
    <AntTabs key="tab list" items={[{ key: "trips", label: "Trips", children: "3 trips" }]} />,
    ["Trips", "3 trips"],
  ],
  [
    "steps of a list",
    <AntSteps key="list" items={[{ title: "Details" }, { title: "Assets" }]} />,
    ["Details", "Assets"],
  ],
  [
    "menu",
    <AntMenu key="menu" mode="inline" defaultOpenKeys={["more"]}>
      <>
        <AntMenuItem key="edit">Edit</AntMenuItem>
        <AntSubMenu key="more" title="More">
          <AntMenuItem key="history">History</AntMenuItem>
        </AntSubMenu>
        <AntMenuItemGroup key="reports" title="Reports">
          <AntMenuItem key="daily">Daily</AntMenuItem>
        </AntMenuItemGroup>
      </>
    </AntMenu>,
    ["Edit", "More", "History", "Reports", "Daily"],
  ],
  [
    "notice",
    <AntAlert key="notice" message="Low fuel" description="Below 20 %" />,
    ["Low fuel", "Below 20 %"],
  ],
  [
    "select",
    <AntSelect key="select" open>
      <AntOption value={1}>Genset</AntOption>
    </AntSelect>,
    ["Genset"],
  ],
])("%s show all that is written into them", async (_name, control, texts) => {
  render(control);
  for (const text of texts) expect((await screen.findAllByText(text)).length).toBeGreaterThan(0);
});

test("a drop-down tells which entry of its menu was pressed", async () => {
  const onClick = vi.fn((_info: { key: string }) => {});
  const menu = (
    <AntMenu onClick={onClick}>
      <AntMenuItem key="delete">Delete</AntMenuItem>
    </AntMenu>
  );
  render(
    <AntDropdown overlay={menu} trigger={["click"]}>
      <AntButton>Actions</AntButton>
    </AntDropdown>,
  );
  fireEvent.click(screen.getByText("Actions"));
  fireEvent.click(await screen.findByText("Delete"));
  expect(onClick.mock.calls[0]?.[0].key).toBe("delete");
});

test("on a phone Back closes an open menu or a large picture, and leaves the page", async () => {
  watchBack();
  vi.stubGlobal("innerWidth", 390);
  render(
    <>
      <AntDropdown menu={{ items: [{ key: "delete", label: "Delete" }] }} trigger={["click"]}>
        <button type="button">Actions</button>
      </AntDropdown>
      <AntImage src="plate.png" alt="Number plate" />
    </>,
  );
  const isOpen = (piece: string) => document.querySelector(`${piece}:not([class*=-leave])`) !== null;
  for (const [piece, opener] of [
    [".ant-dropdown", screen.getByText("Actions")],
    [".ant-image-preview", screen.getByAltText("Number plate")],
  ] as const) {
    await act(async () => void fireEvent.click(opener));
    expect(isOpen(piece)).toBe(true);
    await pressBack();
    await vi.waitFor(() => expect(isOpen(piece)).toBe(false));
  }
  vi.unstubAllGlobals();
});

test("a link to a page beside the present one has a window of its own, and on a phone a way back", () => {
  const Opened = () => {
    const back = useWayBack();
    return <output>{back ? back.to : "no way back"}</output>;
  };
  const follow = () => {
    const { unmount } = render(
      <MemoryRouter initialEntries={["/devices?filter=make:3"]}>
        <NewWindowLink to="/devices/7">Pump 7</NewWindowLink>
        <Opened />
        <Routes>
          <Route path="/devices/7" element={<Opened />} />
          <Route path="*" element={null} />
        </Routes>
      </MemoryRouter>,
    );
    const link = screen.getByText<HTMLAnchorElement>("Pump 7");
    const { target } = link;
    if (!target) fireEvent.click(link);
    const found = [target, screen.getAllByRole("status").at(-1)!.textContent];
    unmount();
    return found;
  };
  const { platform } = phone;
  expect(follow()).toEqual(["_blank", "no way back"]);
  Object.assign(phone, { platform: "android" });
  expect(follow()).toEqual(["", "/devices?filter=make:3"]);
  Object.assign(phone, { platform });
});

test("a link out of the application opens on a phone in a window over it", () => {
  const posted = vi.spyOn(window, "postMessage").mockImplementation(() => {});
  render(<OutsideLink href="https://example.com/help">Help</OutsideLink>);
  const { platform } = phone;
  // Whether the web view would leave the application for it.
  const follow = () => fireEvent.click(screen.getByText("Help"));
  expect([follow(), posted.mock.calls]).toEqual([true, []]);
  Object.assign(phone, { platform: "ios" });
  expect(follow()).toBe(false);
  Object.assign(phone, { platform });
  expect(posted.mock.calls.map(([message]) => message)).toEqual([
    { type: "newwindow", url: "https://example.com/help", target: "_blank" },
  ]);
  posted.mockRestore();
});

test("Enter on an entry that is a link follows it, once", async () => {
  const follow = vi.fn((event: MouseEvent) => event.preventDefault());
  const onClick = vi.fn();
  const label = (
    <a href="/privacy" onClick={({ nativeEvent }) => follow(nativeEvent)}>
      Privacy
    </a>
  );
  render(
    <AntDropdown menu={{ items: [{ key: "privacy", label }], onClick }} trigger={["click"]}>
      <button type="button">Account</button>
    </AntDropdown>,
  );
  fireEvent.click(screen.getByText("Account"));
  fireEvent.keyDown(await screen.findByText("Privacy"), { key: "Enter", keyCode: 13, which: 13 });
  expect([follow, onClick].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  expect(document.activeElement).toBe(screen.getByText("Account"));
});
