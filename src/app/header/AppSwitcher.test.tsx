import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { customerZone, isOnCustomersClock, setUserZone } from "@/data/time";
import { press } from "@/kit/fake-user";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AppSwitcher } from "./AppSwitcher";

vi.mock("@/data/endpoints/customers");
vi.mock("@/kit/feedback/notify-user");

beforeEach(() => void vi.resetAllMocks());

test("the customer's zone, on which the days of all pages hang, outlives a lost answer", async () => {
  setUserZone("America/Los_Angeles");
  vi.mocked(getCustomerInfo)
    .mockRejectedValueOnce(new RequestFailure("failed", "No answer"))
    .mockResolvedValue({ status: "success", client_time_zone: "Asia/Dubai" } as never);
  render(<AppSwitcher client_id={3012} application_id={16} />);
  await vi.waitFor(() => expect(customerZone()).toBe("Asia/Dubai"));
  expect(vi.mocked(getCustomerInfo).mock.calls).toEqual([[3012], [3012]]);
});

test.each([
  ["a customer's machines surely have the time zone of its account", 16, true],
  ["a partner's account doesn't tell the time zone of its customers' machines", 17, false],
  ["the staff's account doesn't tell the time zone of other people's machines", 12, false],
])("%s", async (_, application_id, isCertain) => {
  setUserZone("Asia/Kolkata");
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_time_zone: "Asia/Kolkata" });
  await act(async () => render(<AppSwitcher client_id={3012} application_id={application_id} />));
  expect([customerZone(), isOnCustomersClock(0)]).toEqual(["Asia/Kolkata", isCertain]);
});

test("who can't be told of the other applications reads so once, and finds them as soon as they come", async () => {
  vi.useFakeTimers();
  const lost = new RequestFailure("failed", "No answer");
  // It was asked for with the access, and twice since.
  const customer = Promise.reject(lost);
  customer.catch(noop);
  for (const _time of [1, 2]) vi.mocked(getCustomerInfo).mockRejectedValueOnce(lost);
  vi.mocked(getCustomerInfo).mockResolvedValue({
    status: "success",
    contact_details: [{ contact_id: 7, application_subscribed: [6, 16, 4] }],
    application_details: [
      { application_id: 6, application_name: "Environment Monitoring" },
      { application_id: 16, application_name: "DG Monitoring" },
      { application_id: 4, application_name: "Energy Monitoring" },
    ],
  });
  render(<AppSwitcher customer={customer} client_id={3012} application_id={16} user_id={7} />);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.queryByLabelText("Applications")).toBeNull();
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  expect(screen.queryByLabelText("Applications")).not.toBeNull();
  const told = "The list of your applications could not be loaded. No answer";
  expect(vi.mocked(notifyUser).mock.calls).toEqual([["error", told, "corner"]]);
  await press("Applications");
  const ways = ["Energy Monitoring", "Environment Monitoring"].map((name) =>
    screen.getByText(name).closest("a")!.getAttribute("href"),
  );
  expect(ways).toEqual(["/enterprise/3012/energy-monitoring/", "/enterprise/3012/environment-monitoring/"]);
  vi.useRealTimers();
});
