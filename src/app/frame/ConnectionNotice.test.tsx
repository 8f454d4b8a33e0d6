import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { ConnectionNotice } from "./ConnectionNotice";

test("who has lost the network for a while reads that values may be old, until it is back", async () => {
  vi.useFakeTimers();
  const network = vi.spyOn(navigator, "onLine", "get");
  const turn = async (isOnline: boolean, seconds: number) => {
    network.mockReturnValue(isOnline);
    await act(async () => window.dispatchEvent(new Event(isOnline ? "online" : "offline")));
    await act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
    return screen.getByRole("status").textContent.trim();
  };
  render(<ConnectionNotice />);
  const notice = "No connection. Values may be out of date.";
  expect([await turn(false, 2), await turn(true, 5), await turn(false, 4), await turn(true, 1)]).toEqual([
    ...["", "", notice, ""],
  ]);
  vi.useRealTimers();
});
