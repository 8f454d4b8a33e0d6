import { act, render, screen } from "@testing-library/react";
import { ConfigProvider } from "antd";
import { beforeEach, expect, test, vi } from "vitest";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { notifyUser } from "./notify-user";

/** Without motion a notice is gone once it is closed. */
beforeEach(
  () =>
    void render(
      <ConfigProvider theme={{ token: { motion: false } }}>
        <ThemeProvider>The page</ThemeProvider>
      </ConfigProvider>,
    ),
);

/** By the mark before the text. */
function lookOf(text: string) {
  let notice: Element | null = screen.getByText(text);
  while (notice && !notice.querySelector("[role=img]")) notice = notice.parentElement;
  return notice?.querySelector("[role=img]")?.ariaLabel;
}

test.each(["toast", "corner"] as const)(
  "in a %s a failure looks like one, and a success doesn't",
  async (place) => {
    act(() => notifyUser("error", "The order was not saved", place));
    await vi.waitFor(() => expect(lookOf("The order was not saved")).toBe("close-circle"));
    act(() => notifyUser("success", "The bill is sent", place));
    await vi.waitFor(() => expect(lookOf("The bill is sent")).toBe("check-circle"));
  },
);

test("a failure without a reason is told all the same", async () => {
  act(() => notifyUser("error", undefined, "corner"));
  expect(await screen.findByText("Unable to load data!")).toBeTruthy();
});

test("the same sentence stands there once, however often it is told", async () => {
  for (let times = 0; times < 3; times++) act(() => notifyUser("error", "Choose a customer", "toast"));
  await vi.waitFor(() => expect(screen.getAllByText("Choose a customer")).toHaveLength(1));
});

test("what went wrong stands there for as long as it takes to read, and a success only for a moment", async () => {
  vi.useFakeTimers();
  const long =
    "The order was not saved, since another one for the same machine begins on that day. Choose a later one.";
  act(() => notifyUser("error", long, "toast"));
  act(() => notifyUser("success", "The bill is sent", "toast"));
  const shown = () => [long, "The bill is sent"].map((text) => screen.queryByText(text) !== null);
  await act(() => vi.advanceTimersByTimeAsync(500));
  expect(shown()).toEqual([true, true]);
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(shown()).toEqual([true, false]);
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  expect(shown()).toEqual([false, false]);
  vi.useRealTimers();
});
