import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { delay } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Failure } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { Answered, Asked } from "./Asked";
import { Asking } from "./Asking";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test("a late renewal can't overwrite a newer choice, a failed one keeps the figures, and none outlives the part", async () => {
  const open: { resolve(text: string): void; reject(error: Error): void }[] = [];
  const load = () => new Promise<string>((resolve, reject) => open.push({ resolve, reject }));
  const part = (question: string) => (
    <Asking question={question} every={1000} ask={load}>
      {(answer) => <Answered answer={answer}>{(text) => <p>{text}</p>}</Answered>}
    </Asking>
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
  await act(async () => open[3]!.reject(new RequestFailure("failed", "Too many.")));
  expect(container.textContent).toContain("last month's");
  expect(screen.getByRole("alert").textContent).toMatch(/could not be refreshed\. Too many\./);
  fireEvent.click(screen.getByText("Try again"));
  await act(async () => open[4]!.resolve("last month's, renewed"));
  expect(container.textContent).toBe("last month's, renewed");

  unmount();
  await vi.advanceTimersByTimeAsync(5000);
  expect(open).toHaveLength(5);
});

test("who comes back after the timers have stood still gets a new answer at once", async () => {
  const ask = vi.fn(async () => "ride");
  render(
    <Asking every={300_000} ask={ask}>
      {({ data }) => data}
    </Asking>,
  );
  const comeBackAfter = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000);
    document.dispatchEvent(new Event("visibilitychange"));
    return ask.mock.calls.length;
  };
  expect([200, 200, 200, 200].map(comeBackAfter)).toEqual([1, 2, 2, 3]);
  await act(async () => {});
});

test("a renewal that found no network is made up for once there is one", async () => {
  const ask = vi.fn(async () => "ride");
  const { container } = render(
    <Asking every={300_000} ask={ask}>
      {({ data, failure }) => `${data}${failure ? ", perhaps" : ""}`}
    </Asking>,
  );
  await act(async () => {});
  ask.mockRejectedValueOnce(new Error("no network"));
  await act(() => vi.advanceTimersByTimeAsync(300_000));
  expect(container.textContent).toBe("ride, perhaps");
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(container.textContent).toBe("ride");
});

test("what has failed from the start is asked for once, and not by the notice as well", async () => {
  const ask = vi.fn(() => delay(100).then(() => "ride")).mockRejectedValueOnce(new Error("no network"));
  const { container } = render(
    <Asking ask={ask}>{(answer) => <Answered answer={answer}>{(text) => text}</Answered>}</Asking>,
  );
  await act(async () => {});
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(container.textContent).toBe("ride");
  expect(ask).toHaveBeenCalledTimes(2);
});

test("nothing is renewed below what is open, and what was missed is made up for", async () => {
  let count = 0;
  const part = (pauses: boolean) => (
    <Asking every={1000} pauses={pauses} ask={async () => (count += 1)}>
      {({ data }) => data}
    </Asking>
  );
  const { rerender, container } = render(part(true));
  await act(() => vi.advanceTimersByTimeAsync(3500));
  expect(container.textContent).toBe("1");
  rerender(part(false));
  await act(async () => {});
  expect(container.textContent).toBe("2");
});

test("a change holds over an answer that was on its way", async () => {
  let answer!: (names: string[]) => void;
  const { container } = render(
    <Asking ask={() => new Promise<string[]>((resolve) => (answer = resolve))}>
      {({ data, renew, change }) => (
        <>
          <button onClick={renew}>Renew</button>
          <button onClick={() => change((names) => [...names, "Khed"])}>Add</button>
          <p>{data?.join()}</p>
        </>
      )}
    </Asking>,
  );
  const shown = () => container.querySelector("p")!.textContent;
  await act(async () => answer(["Pune"]));
  fireEvent.click(screen.getByText("Renew"));
  fireEvent.click(screen.getByText("Add"));
  expect(shown()).toBe("Pune,Khed");
  await act(async () => answer(["Pune"]));
  expect(shown()).toBe("Pune,Khed");
});

test("a kept answer stands until the next one is there, and also when that fails", async () => {
  const part = (question: string, ask: () => Promise<string>) => (
    <Asking question={question} ask={ask} keepsAnswer>
      {({ data, hasFailed, isLoading, isFormer }) =>
        hasFailed ? "failed" : `${data}${isLoading ? " ..." : isFormer ? " once" : ""}`
      }
    </Asking>
  );
  const { rerender, container } = render(part("here", async () => "Pune"));
  await act(async () => {});
  rerender(part("there", () => Promise.reject(new Error("no network"))));
  expect(container.textContent).toBe("Pune ...");
  await act(async () => {});
  expect(container.textContent).toBe("Pune once");
});

test("the late answer to a question that was taken back is dropped", async () => {
  let answer!: (text: string) => void;
  const ask = () => new Promise<string>((resolve) => (answer = resolve));
  const part = (question?: string) => (
    <Asking question={question} waits={!question} ask={ask}>
      {({ data }) => data}
    </Asking>
  );
  const { rerender, container } = render(part("price"));
  rerender(part());
  await act(async () => answer("Rs 283"));
  expect(container.textContent).toBe("");
});

test.each<[string, Failure, texts: string[], canRetry: boolean]>([
  [
    "a refusal",
    { kind: "refused", message: "Ask your manager." },
    ["Access Denied", "Ask your manager."],
    false,
  ],
  ["a failure", { kind: "failed", message: "Too many." }, ["Too many."], true],
])(
  "%s stands in place of the answer, which is asked for again only where that may help",
  async (_, failure, texts, canRetry) => {
    const part = (question: string, ask: () => Promise<string>) => (
      <Asked {...{ question, ask }}>{(text) => text}</Asked>
    );
    const fail = () => Promise.reject<string>(new RequestFailure(failure.kind, failure.message));
    const { rerender } = render(part("DG 1", fail));
    await act(async () => {});
    for (const text of texts) screen.getByText(text);
    expect(screen.queryByText("Try again") !== null).toBe(canRetry);
    // It says nothing of what is asked for next.
    rerender(part("DG 2", () => new Promise(() => {})));
    for (const text of texts) expect(screen.queryByText(text)).toBeNull();
  },
);

test("figures stay when the platform refuses to renew them, below a line with its reason", async () => {
  const ask = vi.fn(async () => "Rs 283");
  const { container } = render(
    <Asked every={1000} ask={ask}>
      {(text) => text}
    </Asked>,
  );
  await act(async () => {});
  ask.mockRejectedValue(new RequestFailure("refused", "Ask your manager."));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.getByRole("alert").textContent).toMatch(/could not be refreshed\. Ask your manager\./);
  expect(container.textContent).toContain("Rs 283");
  expect(screen.queryByText("Access Denied")).toBeNull();
});

test("what needs something else first is asked for once that is there", async () => {
  const onAnswer = vi.fn<(price: string) => void>();
  const part = (waits: boolean) => (
    <Asking waits={waits} ask={async () => "Rs 283"} onAnswer={onAnswer}>
      {({ data }) => data}
    </Asking>
  );
  const { rerender, container } = render(part(true));
  await act(async () => {});
  expect(container.textContent).toBe("");
  rerender(part(false));
  await act(async () => {});
  expect(container.textContent).toBe("Rs 283");
  expect(onAnswer.mock.calls).toEqual([["Rs 283"]]);
  // Nobody hears of what was asked for a page that was left.
  cleanup();
  render(part(false)).unmount();
  await act(async () => {});
  expect(onAnswer).toHaveBeenCalledOnce();
});
