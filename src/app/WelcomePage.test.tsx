import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { WelcomePage } from "./WelcomePage";

test("a partner's greeting goes after five seconds, or at a press", () => {
  vi.useFakeTimers();
  const leave = vi.fn();
  render(<WelcomePage vendor_id={1074} disableWelcomePage={leave} />);
  fireEvent.click(screen.getByRole("button", { name: "Continue" }));
  expect(leave).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(5000);
  expect(leave).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
