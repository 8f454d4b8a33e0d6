import type { EventEmitter } from "node:events";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { Failure } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { press } from "@/kit/fake-user";
import { AntDrawer } from "../controls/AntDrawer";
import { Field } from "../forms/Field";
import { ThemeProvider } from "../theme/ThemeProvider";
import { FailedNotice } from "./FailedNotice";
import { OutdatedNotice } from "./OutdatedNotice";

/** Its pages can't be loaded anew, and say so. */
declare const jsdom: { virtualConsole: EventEmitter };

const reload = expect.objectContaining({ message: expect.stringContaining("navigation") });

const message = "The trips could not be loaded.";

test.each([
  [
    "a form beside it",
    <Field key="form" label="Name">
      <input />
    </Field>,
  ],
  ["what lies over it", <AntDrawer key="drawer" visible />],
])("the application is loaded anew by itself, but not with %s", (_, open) => {
  vi.useFakeTimers();
  const rects = vi.spyOn(Element.prototype, "getClientRects");
  rects.mockReturnValue([new DOMRect()] as unknown as DOMRectList);
  const refused = vi.fn<(error: Error) => void>();
  jsdom.virtualConsole.removeAllListeners("jsdomError").on("jsdomError", refused);
  const notice = <FailedNotice key="notice" message={message} reloads="page" />;
  const { rerender } = render([notice, open]);
  for (const event of ["offline", "online"]) fireEvent(window, new Event(event));
  vi.advanceTimersByTime(60_000);
  expect(refused).not.toHaveBeenCalledWith(reload);
  rerender([notice]);
  vi.runAllTimers();
  expect(refused).toHaveBeenCalledWith(reload);
  rects.mockRestore();
  vi.useRealTimers();
});

test("who loads the application anew beside a form is told first that its entries are lost", async () => {
  const rects = vi.spyOn(Element.prototype, "getClientRects");
  rects.mockReturnValue([new DOMRect()] as unknown as DOMRectList);
  const refused = vi.fn<(error: Error) => void>();
  jsdom.virtualConsole.removeAllListeners("jsdomError").on("jsdomError", refused);
  render(
    <ThemeProvider>
      <Field label="Name">
        <FailedNotice message={message} reloads="part" />
      </Field>
    </ThemeProvider>,
  );
  await press("Try again");
  await screen.findByText("What has been entered and not saved is lost.");
  await press("No");
  expect(refused).not.toHaveBeenCalledWith(reload);
  rects.mockRestore();
});

test("nobody asks twice while the answer is awaited, and after another failure he may ask once more", async () => {
  let end = () => {};
  const onRetry = vi.fn(() => new Promise<void>((resolve) => (end = resolve)));
  render(<FailedNotice message={message} onRetry={onRetry} />);
  for (const attempts of [1, 2, 3]) {
    await press("Try again");
    await press("Try again");
    expect(onRetry).toHaveBeenCalledTimes(attempts);
    await act(async () => end());
  }
});

test("a line tries nothing by itself but what costs no entries", () => {
  vi.useFakeTimers();
  const [onRetry, onReturn] = [vi.fn(() => {}), vi.fn(() => {})];
  const { rerender } = render(<FailedNotice isLine message={message} onRetry={onRetry} />);
  for (const event of ["offline", "online"]) fireEvent(window, new Event(event));
  vi.runAllTimers();
  rerender(<FailedNotice isLine message={message} onRetry={onRetry} onReturn={onReturn} />);
  vi.runAllTimers();
  expect(onRetry).not.toHaveBeenCalled();
  expect(onReturn).toHaveBeenCalledTimes(1);
  rerender(<OutdatedNotice failure={{ kind: "failed", message }} onRetry={onReturn} />);
  vi.runAllTimers();
  expect(onReturn).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

test.each<[string, Failure | undefined, text: string, offersRetry: boolean]>([
  ["a refusal", { kind: "refused", message: "Not yours." }, `${message} Not yours.`, false],
  ["a lost connection", { kind: "failed", message: UNABLE_TO_LOAD }, message, true],
  ["a failure with words", { kind: "failed", message: "Too many." }, `${message} Too many.`, true],
  ["a failure of our own", undefined, message, true],
])(
  "%s is told with its reason, and asked again, also by itself, only where that may help",
  (_, failure, text, offersRetry) => {
    vi.useFakeTimers();
    const onRetry = vi.fn(() => {});
    render(<FailedNotice message={message} failure={failure} onRetry={onRetry} />);
    expect(screen.getByText(text)).toBeTruthy();
    expect(screen.queryAllByText("Try again")).toHaveLength(Number(offersRetry));
    for (const event of ["offline", "online"]) fireEvent(window, new Event(event));
    vi.runAllTimers();
    expect(onRetry).toHaveBeenCalledTimes(Number(offersRetry));
    vi.useRealTimers();
  },
);
