import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { onLostAnswer } from "@/data/requests/lost-answers";
import type { Outcome } from "@/data/requests/outcome";
import { asUpload } from "@/data/requests/uploads";
import { showToastsWith } from "@/data/toast";
import { type Job, Sending } from "./Sending";

it("sends nothing more once a change that hangs was left, and lets the page look what was saved", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const save = vi.fn(async () => ({ kind: "done", reply: {} }) as const);
  const load = vi.fn();
  const onLost = vi.fn();
  const toast = vi.fn();
  showToastsWith(toast);
  const leave = onLostAnswer(load);
  const after = async (seconds: number) => {
    let look!: () => void;
    const job: Job = async (endIfLeft) => {
      await new Promise<void>((resolve) => (look = resolve));
      endIfLeft();
      return save();
    };
    const { unmount } = render(
      <Sending noticePlace="toast">
        {({ send }) => <button onClick={() => void send(job, { onLost, doneText: "Saved" })}>Save</button>}
      </Sending>,
    );
    fireEvent.click(screen.getByText("Save"));
    act(() => void vi.advanceTimersByTime(seconds * 1000));
    unmount();
    act(() => void vi.advanceTimersByTime(30_000));
    await act(async () => look());
  };
  await after(21);
  expect(toast.mock.calls).toEqual([["warning", expect.stringMatching(/^No answer has come yet/)]]);
  expect(save).not.toHaveBeenCalled();
  expect(onLost).toHaveBeenCalledOnce();
  // Once when it was left, and again when the step on its way had ended.
  expect(load).toHaveBeenCalledTimes(2);
  // Who goes on to another page at once has still pressed the button.
  await after(1);
  expect(save).toHaveBeenCalledOnce();
  expect(toast.mock.calls.slice(1)).toEqual([["success", "Saved"]]);
  expect(load).toHaveBeenCalledTimes(3);
  expect(onLost).toHaveBeenCalledOnce();
  leave();
  vi.useRealTimers();
});

it("a form that stays open after its save is told once that it was saved, and of no missing answer later", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const toast = vi.fn();
  showToastsWith(toast);
  const save: Job = async () => ({ kind: "done", reply: {} });
  render(
    <Sending noticePlace="toast">
      {({ isBusy, send }) => (
        <button disabled={isBusy} onClick={() => void send(save, { doneText: "Saved" })}>
          Save
        </button>
      )}
    </Sending>,
  );
  await act(async () => void fireEvent.click(screen.getByText("Save")));
  act(() => void vi.advanceTimersByTime(60_000));
  expect(toast.mock.calls).toEqual([["success", "Saved"]]);
  expect(screen.getByText<HTMLButtonElement>("Save").disabled).toBe(false);
  vi.useRealTimers();
});

it("isn't sent again by who presses on and on before the lost answer can be noticed", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const lost: Outcome<unknown> = { kind: "failed", message: "This may have been saved", mayBeDone: true };
  const save = vi.fn<Job>(async () => lost);
  render(
    <Sending showsDoubt>
      {({ doubt, send }) => (
        <>
          <button onClick={() => void send(save)}>Save</button>
          {doubt}
        </>
      )}
    </Sending>,
  );
  const press = () => act(async () => void fireEvent.click(screen.getByText("Save")));
  await press();
  screen.getByText(lost.message);
  await press();
  expect(save).toHaveBeenCalledOnce();
  act(() => void vi.advanceTimersByTime(1000));
  await press();
  expect(save).toHaveBeenCalledTimes(2);
  // While it is sent once more, nobody reads of the attempt before.
  save.mockReturnValue(new Promise(() => {}));
  act(() => void vi.advanceTimersByTime(1000));
  await press();
  expect(screen.queryByText(lost.message)).toBeNull();
  vi.useRealTimers();
});

it("says that nothing is saved yet only as long as its own file is being uploaded", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const hang = () => new Promise<never>(() => {});
  // Somebody has left its form.
  void asUpload(hang());
  let endUpload = () => {};
  const job: Job = async (endIfLeft) => {
    await asUpload(new Promise<void>((resolve) => (endUpload = resolve)));
    endIfLeft();
    return hang();
  };
  const { container } = render(
    <Sending showsDoubt>
      {({ send, doubt }) => <button onClick={() => void send(job)}>{doubt ?? "Save"}</button>}
    </Sending>,
  );
  fireEvent.click(screen.getByText("Save"));
  await act(() => vi.advanceTimersByTimeAsync(21_000));
  expect(container.textContent).toContain("nothing is saved");
  await act(async () => endUpload());
  expect(container.textContent).toContain("look whether it was saved");
  await act(() => vi.advanceTimersByTimeAsync(21_000));
  expect(container.textContent).toContain("look whether it was saved");
  vi.useRealTimers();
});
