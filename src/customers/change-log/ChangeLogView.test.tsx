import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import type { RouteProps } from "@/data/access";
import { getChangeLogs, getClientCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList } from "@/data/endpoints/users";
import { setUserZone } from "@/data/time";
import { choose, press, textsOf } from "@/kit/fake-user";
import { ChangeLogView } from "./ChangeLogView";
import type { Scope } from "./requests";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/users");
afterEach(() => vi.useRealTimers());

test("what was changed today was changed yesterday once it is past midnight", async () => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: Date.parse("2024-05-10T23:59+05:30") });
  const display_message = "{{Asha}} added {{Ravi}}.";
  const change_log_data = [{ display_message, activity: "addUser", req_timestamp: Date.now() / 1000 }];
  vi.mocked(getChangeLogs).mockResolvedValue({ status: "success", change_log_data, total_count: 1 });
  const page = { client_id: 1, application_id: 16, location: { search: "" } } as RouteProps & Scope;
  await act(async () => render(<ChangeLogView {...page} only_recent />));
  expect(vi.mocked(getChangeLogs).mock.lastCall).toEqual([
    1,
    { message_key: "display_message_application", platform: false },
  ]);
  expect(textsOf("h3")).toEqual(["Recent Change Logs (1)", "Today - Friday, May 10, 2024"]);
  const change = screen.getByRole("listitem");
  expect(change.textContent).toBe("11:59 PMAsha added Ravi.");
  expect([...change.querySelectorAll("strong")].map(({ textContent }) => textContent)).toEqual([
    "Asha",
    "Ravi",
  ]);
  act(() => vi.advanceTimersByTime(120_000));
  expect(screen.getByText("Yesterday - Friday, May 10, 2024")).toBeTruthy();
});

const haveChanges = (total_count: number) => {
  const change_log_data = [{ display_message: "m", activity: "addUser", req_timestamp: Date.now() / 1000 }];
  vi.mocked(getChangeLogs).mockResolvedValue({ status: "success", change_log_data, total_count });
  for (const endpoint of [getClientUsersList, getClientCustomersList])
    vi.mocked(endpoint).mockResolvedValue({ status: "success" });
};

const name = vi.fn<(address: string) => void>();
const pageAt = (search: string, replace: (address: string) => void = noop) => {
  const history = { name, replace } as unknown as RouteProps["history"];
  const location = { search, pathname: "/", hash: "" };
  return <ChangeLogView client_id={1} application_id={12} location={location} history={history} />;
};

test("the pages can still be turned when something is chosen again, or unticked in vain", async () => {
  haveChanges(50);
  await act(async () => render(pageAt("")));
  await press("Page 3");
  await choose("Filter", "Entity Type");
  await choose("Values of Entity Type", "Thing");
  expect(vi.mocked(getChangeLogs).mock.lastCall![1]).toMatchObject({ entity: ["thing"], page_no: 1 });
  await choose("Values of Entity Type", "Thing");
  expect(screen.getByText(/1-20 of 50/)).toBeTruthy();
  fireEvent.mouseDown(screen.getByText("This Month"));
  await act(async () => fireEvent.click(screen.getAllByText("This Month").at(-1)!));
  expect(screen.getByText(/1-20 of 50/)).toBeTruthy();
});

test("another period is shown as soon as it is chosen, from its first page, with as many changes on a page and of the same kind as before", async () => {
  setUserZone("Asia/Kolkata");
  vi.setSystemTime(Date.parse("2024-05-10T12:00+05:30"));
  haveChanges(500);
  function Page() {
    const [search, go] = useState("");
    return pageAt(search, (address) => go(address.replace("/", "")));
  }
  await act(async () => render(<Page />));
  // Whoever copies the address shares these days.
  expect(name.mock.lastCall).toEqual(["/?selected-range=01-05-2024to10-05-2024"]);
  await choose("Filter", "Entity Type");
  await choose("Values of Entity Type", "Thing");
  await choose("Page Size", "50 / page");
  await press("Page 3");
  screen.getByText(/101-150 of 500/);
  fireEvent.mouseDown(screen.getByText("This Month"));
  await act(async () => fireEvent.click(screen.getByText("Last Month")));
  screen.getByText(/1-50 of 500/);
  expect(vi.mocked(getChangeLogs).mock.lastCall![1]).toMatchObject({
    from_time: Date.parse("2024-04-01T00:00+05:30") / 1000,
    upto_time: Date.parse("2024-04-30T23:59:59+05:30") / 1000,
    page_no: 1,
    results_per_page: 50,
    entity: ["thing"],
  });
});

test("a later page is that of the chosen days, and the menu's entry leads to the newest changes", async () => {
  setUserZone("Asia/Kolkata");
  haveChanges(50);
  const march = "?selected-range=01-03-2024to31-03-2024";
  const { rerender } = await act(async () => render(pageAt(march)));
  await act(async () => fireEvent.click(screen.getByLabelText("Page 3")));
  expect(screen.getByText(/41-50 of 50/)).toBeTruthy();
  expect(vi.mocked(getChangeLogs).mock.lastCall![1]).toMatchObject({
    page_no: 3,
    from_time: Date.parse("2024-03-01T00:00+05:30") / 1000,
    upto_time: Date.parse("2024-03-31T23:59:59+05:30") / 1000,
  });
  await act(async () => rerender(pageAt("")));
  expect(screen.getByText(/1-20 of 50/)).toBeTruthy();
});

test("what could not be loaded is neither an empty log nor a filter without people", async () => {
  haveChanges(1);
  const failure = { status: "failure", message: "Too busy." };
  const user_details = [{ contact_id: 70, first_name: "Asha", last_name: "Rao" }];
  vi.mocked(getClientUsersList)
    .mockResolvedValue({ status: "success", user_details } as never)
    .mockResolvedValueOnce(failure);
  vi.mocked(getChangeLogs).mockResolvedValueOnce(failure);
  await act(async () => render(pageAt("")));
  const problems = () => textsOf("[role=alert]");
  const ofFilter = "Some choices of the filter could not be loaded. Too busy.Try again";
  expect(problems()).toEqual([ofFilter, "Too busy.Try again"]);
  await press("Try again");
  expect(problems()).toEqual([ofFilter]);
  expect(screen.getByText(/1-1 of 1/)).toBeTruthy();
  await press("Try again");
  expect(problems()).toEqual([]);
  vi.mocked(getChangeLogs).mockResolvedValue({ status: "success", change_log_data: [], total_count: 0 });
  await choose("Filter", "Vendor User");
  await choose("Values of Vendor User", "Asha Rao");
  expect(vi.mocked(getChangeLogs).mock.lastCall![1]).toMatchObject({ user_id: ["70"] });
  screen.getByText("No change logs to show");
  expect(screen.queryByText(/Currently Showing/)).toBeNull();
});
