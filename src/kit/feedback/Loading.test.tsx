import { act, render } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { Loading } from "./Loading";

afterEach(() => vi.useRealTimers());

test("a page that loads for long goes on with its words, also where another loader takes over", () => {
  vi.useFakeTimers();
  const { rerender } = render(<Loading key="code" />);
  const said = textsOf(".msg");
  const wait = () => {
    act(() => vi.advanceTimersByTime(5000));
    said.push(...textsOf(".msg"));
  };
  wait();
  rerender(<Loading key="data" />);
  wait();
  wait();
  wait();
  expect(said).toEqual([
    "Fetching your application...",
    "Initializing engines...",
    "Loading your data...",
    "Few seconds more...",
    "Fetching your application...",
  ]);
});

test("who waits for long reads that it takes longer than usual, and has a way out", () => {
  vi.useFakeTimers();
  render(<Loading>Log out</Loading>);
  const notices = [19, 2].map((seconds) => {
    act(() => vi.advanceTimersByTime(seconds * 1000));
    return textsOf("[role=alert]");
  });
  expect(notices).toEqual([[], ["This takes longer than usual.Log out"]]);
});
