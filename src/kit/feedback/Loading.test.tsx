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
  expect(said).toEqual(["Fetching your application...", "Initializing engines...", "Loading your data..."]);
});
