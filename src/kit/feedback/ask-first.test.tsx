import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { ConfigProvider } from "antd";
import { afterEach, expect, test, vi } from "vitest";
import type { Outcome } from "@/data/requests/outcome";
import { watchBack } from "@/kit/controls/covers";
import { pressBack } from "@/kit/fake-user";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { AntInfoModal } from "./AntInfoModal";
import { againIfRefused, askFirst, namesText } from "./ask-first";
import { confirmStatus } from "./confirm-status";

afterEach(cleanup);

/** Without motion a dialog is gone once it is closed. */
const openPage = () =>
  render(
    <ConfigProvider theme={{ token: { motion: false } }}>
      <ThemeProvider>The page</ThemeProvider>
    </ConfigProvider>,
  );

const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
const questions = () => screen.queryAllByRole("dialog").length;

test.each<[string, Outcome<unknown>, isAskedAgain: boolean]>([
  ["was refused is asked once more", { kind: "refused", message: "Not yours" }, true],
  ["was done is over", { kind: "done", reply: {} }, false],
  ["may have been done isn't made twice", { kind: "failed", message: "Lost", mayBeDone: true }, false],
])("a question stays while its work is done, and what %s", async (_, outcome, isAskedAgain) => {
  openPage();
  let end!: () => void;
  const work = vi.fn(() =>
    new Promise<void>((resolve) => (end = resolve)).then(() => againIfRefused(outcome)),
  );
  const onCancel = vi.fn();
  act(() => void askFirst({ title: "Delete order?", about: ["Order 7", "Acme"], onOk: work, onCancel }));
  await screen.findByText("Order 7, Acme");
  // Enter is "no".
  await waitFor(() => expect(document.activeElement?.textContent).toBe("Cancel"));
  press("Ok");
  press("Cancel");
  fireEvent.keyDown(screen.getByRole("dialog"), { key: "Escape", code: "Escape", keyCode: 27 });
  await act(async () => {});
  expect(questions()).toBe(1);
  await act(async () => end());
  await waitFor(() => expect(questions()).toBe(Number(isAskedAgain)));
  expect(work).toHaveBeenCalledOnce();
  expect(onCancel).not.toHaveBeenCalled();
  if (!isAskedAgain) return;
  press("Cancel");
  expect(onCancel).toHaveBeenCalledOnce();
});

test("on a phone Back answers a question with no", async () => {
  watchBack();
  openPage();
  const [onOk, onCancel] = [vi.fn(), vi.fn()];
  act(() => void askFirst({ title: "Leave without saving?", about: null, onOk, onCancel }));
  await screen.findByRole("dialog");
  await pressBack();
  await waitFor(() => expect(questions()).toBe(0));
  expect([onOk, onCancel].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test("what somebody has to confirm goes on once it is", async () => {
  openPage();
  const goOn = vi.fn();
  act(() => void AntInfoModal({ type: "error", title: "There are more users than that", onOk: goOn }));
  await screen.findByRole("button", { name: "Ok" });
  expect(goOn).not.toHaveBeenCalled();
  press("Ok");
  expect(goOn.mock.calls).toEqual([[]]);
});

test("of two answers each does its own, and leaving the question does neither", async () => {
  openPage();
  const told: string[] = [];
  const tell = (what: string) => () => void told.push(what);
  const ask = async () => {
    act(
      () =>
        void askFirst({
          title: "Delete order?",
          about: null,
          okText: "Approve",
          cancelText: "Reject",
          onOk: tell("approved"),
          onOther: tell("rejected"),
        }),
    );
    await screen.findByRole("dialog");
  };
  for (const name of ["Approve", "Reject", "Close"]) {
    await ask();
    press(name);
    await waitFor(() => expect(questions()).toBe(0));
  }
  expect(told).toEqual(["approved", "rejected"]);
});

test.each([
  [true, "Inactive"],
  [false, "Active"],
])("what is active (%s) is made %s once the user has agreed", async (isActive, word) => {
  openPage();
  const change = vi.fn();
  act(() => void confirmStatus("Khed DG 1", isActive, change));
  const question = await screen.findByText(/^Are you sure/);
  expect(question.textContent).toBe(`Are you sure you want to make Khed DG 1 ${word} ?`);
  expect(change).not.toHaveBeenCalled();
  press(word);
  expect(change).toHaveBeenCalledOnce();
  await waitFor(() => expect(questions()).toBe(0));
});

test("a question whose work hangs can be left, and then saves nothing more", async () => {
  openPage();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  // It looks first whether it may save.
  let look = () => {};
  const save = vi.fn();
  const onOk = (endIfLeft: () => void) =>
    new Promise<void>((resolve) => (look = resolve)).then(endIfLeft).then(save, () => {});
  act(() => void askFirst({ title: "Delete order?", about: null, onOk }));
  press("Ok");
  await act(async () => {});
  const isHeld = () => screen.getByRole<HTMLButtonElement>("button", { name: "Cancel" }).disabled;
  expect(isHeld()).toBe(true);
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(isHeld()).toBe(false);
  press("Cancel");
  await act(async () => look());
  expect(save).not.toHaveBeenCalled();
  vi.useRealTimers();
});

test("a question about many machines names five of them, and counts the others", () => {
  const machines = ["DG 1", "DG 2", "DG 3", "DG 4", "DG 5", "DG 6", "DG 7"];
  expect(namesText(machines)).toBe("DG 1, DG 2, DG 3, DG 4, DG 5 and 2 more");
  expect(namesText(machines.slice(0, 6))).toBe("DG 1, DG 2, DG 3, DG 4, DG 5, DG 6");
});
