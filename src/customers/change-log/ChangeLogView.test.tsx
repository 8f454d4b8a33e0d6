import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { RouteProps } from "@/data/access";
import { getChangeLogs } from "@/data/endpoints/customers";
import { setUserZone } from "@/data/time";
import { ChangeLogView } from "./ChangeLogView";
import type { Scope } from "./requests";

vi.mock("@/data/endpoints/customers");

test("what was changed today was changed yesterday once it is past midnight", async () => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: Date.parse("2024-05-10T23:59+05:30") });
  const change_log_data = [{ display_message: "m", activity: "addUser", req_timestamp: Date.now() / 1000 }];
  vi.mocked(getChangeLogs).mockResolvedValue({ status: "success", change_log_data });
  const page = { client_id: 1, application_id: 16, location: { search: "" } } as RouteProps & Scope;
  await act(async () => render(<ChangeLogView {...page} only_recent />));
  expect(screen.getByText("Today - Friday, May 10, 2024")).toBeTruthy();
  act(() => vi.advanceTimersByTime(120_000));
  expect(screen.getByText("Yesterday - Friday, May 10, 2024")).toBeTruthy();
  vi.useRealTimers();
});
