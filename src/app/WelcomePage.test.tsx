import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { WelcomePage } from "./WelcomePage";

test.each([
  [1062, "corvane"],
  [1140, "variant"],
  [1048, "greeting"],
])(
  "the greeting of partner %i has its own logo, and goes after five seconds or at a press",
  (vendor_id, name) => {
    vi.useFakeTimers();
    const leave = vi.fn();
    render(<WelcomePage vendor_id={vendor_id} disableWelcomePage={leave} />);
    expect(screen.getByAltText("Welcome").getAttribute("src")).toBe(`./images/welcome/${name}-logo.svg`);
    fireEvent.click(screen.getByText("Continue"));
    expect(leave).toHaveBeenCalledOnce();
    vi.advanceTimersByTime(5000);
    expect(leave).toHaveBeenCalledTimes(2);
    vi.useRealTimers();
  },
);
