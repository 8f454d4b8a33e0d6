import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { AntDrawerWithSearch, type ThingEntry } from "./AntDrawerWithSearch";

const shown = () => screen.queryAllByRole("listitem").map(({ textContent }) => textContent);

test("things are found by name, say how they are, and are handed over when pressed", () => {
  const thingsDrawerClick = vi.fn((_id: number) => {});
  const keepSearch = vi.fn((_text: string) => {});
  const drawer = (isOpen: boolean, thingId = "5372") => (
    <AntDrawerWithSearch
      drawerVisible={isOpen}
      thingId={thingId}
      statusText={{ onText: "Running" }}
      thingsDrawerClick={thingsDrawerClick}
      onSearch={keepSearch}
    />
  );
  const { rerender } = render(drawer(true));
  expect(shown()).toEqual(["abcOffline", "adefRunning", "ccbedSwitched Off"]);
  const marked = () => textsOf("[aria-current=true]");
  expect(marked()).toEqual(["adefRunning"]);

  fireEvent.change(screen.getByPlaceholderText("Search Thing"), { target: { value: "C" } });
  expect(shown()).toEqual(["abcOffline", "ccbedSwitched Off"]);
  expect(keepSearch.mock.calls).toEqual([["C"]]);
  fireEvent.click(screen.getByText("ccbed"));
  expect(thingsDrawerClick.mock.calls).toEqual([[3481]]);

  rerender(drawer(false));
  rerender(drawer(true, "3481"));
  expect(shown()).toHaveLength(2);
  expect(marked()).toEqual(["ccbedSwitched Off"]);
  fireEvent.change(screen.getByPlaceholderText("Search Thing"), { target: { value: "xyz" } });
  expect(screen.getByText("NO VALUE MATCHED !")).toBeTruthy();
});

test("the drawer says states in the page's words as they are now, begins with the last search, and can be closed", () => {
  const closeDrawer = vi.fn();
  const things: ThingEntry[] = [
    { id: 1, name: "Pump 1", onOffStatus: "1", state: { look: "online", text: "Online" } },
    { id: 2, name: "Pump 2", onOffStatus: "2", state: null },
    { id: 3, name: "Tank 3", onOffStatus: "2" },
  ];
  const drawer = (totalDrawerArray: ThingEntry[]) => (
    <AntDrawerWithSearch drawerVisible searchText="pump" {...{ totalDrawerArray, closeDrawer }} />
  );
  const { rerender } = render(drawer(things));
  expect(shown()).toEqual(["Pump 1Online", "Pump 2"]);
  // One falls silent while somebody looks.
  const silent: ThingEntry = {
    id: 1,
    name: "Pump 1",
    onOffStatus: "2",
    state: { look: "offline", text: "Silent" },
  };
  rerender(drawer([silent, things[1]!, things[2]!]));
  expect(shown()).toEqual(["Pump 1Silent", "Pump 2"]);
  rerender(drawer(things));
  fireEvent.change(screen.getByPlaceholderText("Search Thing"), { target: { value: "" } });
  expect(shown()).toEqual(["Pump 1Online", "Pump 2", "Tank 3Offline"]);
  fireEvent.click(document.querySelector(".ant-drawer-mask")!);
  expect(closeDrawer).toHaveBeenCalledOnce();
});
