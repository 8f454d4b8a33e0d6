import { act, cleanup, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Answered, Asked } from "./Asked";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test("a late renewal can't overwrite a newer choice, a failed one keeps the figures, and none outlives the part", async () => {
  const open: { resolve(text: string): void; reject(error: Error): void }[] = [];
  const load = () => new Promise<string>((resolve, reject) => open.push({ resolve, reject }));
  const part = (question: string) => (
    <Asked question={question} every={1000} load={load}>
      {(answer) => <Answered answer={answer}>{(text) => <p>{text}</p>}</Answered>}
    </Asked>
  );
  const { rerender, unmount, container } = render(part("this month"));
  await act(async () => open[0]!.resolve("this month's"));
  await act(() => vi.advanceTimersByTimeAsync(1000));

  rerender(part("last month"));
  expect(container.textContent).toBe("");
  await act(async () => open[2]!.resolve("last month's"));
  await act(async () => open[1]!.resolve("this month's, renewed"));
  expect(container.textContent).toBe("last month's");

  await act(() => vi.advanceTimersByTimeAsync(1000));
  await act(async () => open[3]!.reject(new Error("no network")));
  expect(container.textContent).toContain("last month's");
  expect(screen.getByRole("alert").textContent).toContain("could not be refreshed");

  unmount();
  await vi.advanceTimersByTimeAsync(5000);
  expect(open).toHaveLength(4);
});
