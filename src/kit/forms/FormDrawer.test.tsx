import { createRef } from "react";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { Input } from "antd";
import { expect, it, vi } from "vitest";
import type { Outcome } from "@/data/requests/outcome";
import { textsOf, type } from "@/kit/fake-user";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { CheckedField } from "./CheckedField";
import { Field, FieldProblem } from "./Field";
import { FormDrawer } from "./FormDrawer";
import { TextField } from "./TextField";

it("runs one save at a time, can't be left meanwhile, and stays after a failure", async () => {
  let answer!: (outcome: Outcome<unknown>) => void;
  const submit = vi.fn(() => new Promise<Outcome<unknown>>((resolve) => (answer = resolve)));
  const [onDone, onClose] = [vi.fn(), vi.fn()];
  render(
    <ThemeProvider>
      <FormDrawer title="Add" submit={submit} doneText="Pump 7 was added" onDone={onDone} onClose={onClose}>
        Fields
      </FormDrawer>
    </ThemeProvider>,
  );
  const press = (...names: string[]) => names.forEach((name) => fireEvent.click(screen.getByText(name)));

  press("Submit", "Submit", "Cancel");
  await waitFor(() => expect(submit).toHaveBeenCalled());
  await act(async () => answer({ kind: "refused", message: "Not yours" }));
  await screen.findByText("Not yours");
  expect(submit).toHaveBeenCalledOnce();
  expect([onDone, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);

  press("Submit");
  await waitFor(() => expect(submit).toHaveBeenCalledTimes(2));
  await act(async () => answer({ kind: "done", reply: {} }));
  await screen.findByText("Pump 7 was added");
  expect([onDone, onClose].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

it("shows the words for the wait, which no spinner covers", async () => {
  render(
    <ThemeProvider>
      <FormDrawer
        title="Upload"
        note="One file"
        action={<button>Take a photo</button>}
        busyText="Loading"
        submit={() => new Promise(() => {})}
        onClose={vi.fn()}
      >
        Fields
      </FormDrawer>
    </ThemeProvider>,
  );
  fireEvent.click(screen.getByText("Submit"));
  const words = await screen.findByText("Loading");
  screen.getByText("One file");
  screen.getByText("Take a photo");
  expect(words.closest("button")!.querySelector(".spinner-over-text")).toBeNull();
});

it("can be left while a save hangs, and goes on saying that a change without an answer may have been made", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  let answer!: (outcome: Outcome<unknown>) => void;
  const [onLost, onClose] = [vi.fn(), vi.fn()];
  const submit = () => new Promise<Outcome<unknown>>((resolve) => (answer = resolve));
  render(
    <ThemeProvider>
      <FormDrawer title="Add" submit={submit} onLost={onLost} onClose={onClose}>
        Fields
      </FormDrawer>
    </ThemeProvider>,
  );
  fireEvent.click(screen.getByText("Submit"));
  fireEvent.click(screen.getByText("Cancel"));
  expect(onClose).not.toHaveBeenCalled();
  act(() => void vi.advanceTimersByTime(15_000));
  expect(screen.queryByText(/No answer/)).toBeNull();
  act(() => void vi.advanceTimersByTime(5_000));
  screen.getByText(/No answer has come yet/);
  fireEvent.click(screen.getByText("Cancel"));
  expect(onClose).toHaveBeenCalledOnce();
  await act(async () => answer({ kind: "failed", message: "This may have been saved", mayBeDone: true }));
  vi.useRealTimers();
  screen.getByText("This may have been saved");
  expect([onLost, onClose].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

it("leads to the first wrong field instead of saving, and tells of a field that was emptied", async () => {
  Element.prototype.scrollIntoView = () => {};
  const submit = vi.fn(async () => undefined);
  const form = (names: string[]) => (
    <ThemeProvider>
      <FormDrawer title="Add" isIncomplete={names.includes("")} submit={submit} onClose={() => {}}>
        {names.map((name, place) => (
          <CheckedField
            // oxlint-disable-next-line react/no-array-index-key -- they keep their places
            key={place}
            label={`Name ${place}`}
            value={name}
            error={name === "" && `Name ${place} is missing`}
          >
            <Input value={name} />
          </CheckedField>
        ))}
      </FormDrawer>
    </ThemeProvider>
  );
  const { rerender } = render(form(["Pump", "", "Valve"]));
  expect(screen.queryByText(/is missing/)).toBeNull();
  rerender(form(["Pump", "", ""]));
  await screen.findByText("Name 2 is missing");
  expect(screen.queryByText("Name 1 is missing")).toBeNull();
  fireEvent.click(screen.getByText("Submit"));
  await screen.findByText("Name 1 is missing");
  expect(document.activeElement).toBe(screen.getByLabelText("Name 1"));
  expect(submit).not.toHaveBeenCalled();
  rerender(form(["Pump", "Tank", "Valve"]));
  fireEvent.click(screen.getByText("Submit"));
  await waitFor(() => expect(submit).toHaveBeenCalledOnce());
});

it("sends nothing while there are problems, leads to their fields, and begins the next step without a complaint", async () => {
  Element.prototype.scrollIntoView = () => {};
  const submit = vi.fn(async () => undefined);
  const handleStop = vi.fn();
  const [handlePrevious, handleClose] = [vi.fn(), vi.fn()];
  const drawer = createRef<FormDrawer>();
  const form = (step: number) => (
    <ThemeProvider>
      <FormDrawer
        ref={drawer}
        title="Add"
        stepsBehind={step}
        onPrevious={handlePrevious}
        problems={{ place: false, name: "The name is missing", days: "Choose a day" }}
        onStopped={handleStop}
        submit={submit}
        onClose={handleClose}
      >
        <Field key={step} label="Name" name="name">
          <Input />
        </Field>
        <FieldProblem name="days" />
      </FormDrawer>
    </ThemeProvider>
  );
  const { rerender } = render(form(0));
  expect(screen.queryByText("The name is missing")).toBeNull();
  fireEvent.click(screen.getByText("Submit"));
  await screen.findByText("The name is missing");
  screen.getByText("Choose a day");
  expect(document.activeElement).toBe(screen.getByLabelText("Name"));
  expect(handleStop).toHaveBeenCalledExactlyOnceWith("The name is missing");
  expect(submit).not.toHaveBeenCalled();
  // What was entered is taken back, or saved and followed by another one.
  act(() => drawer.current!.beginAnew());
  expect(document.querySelector(".ant-form-item-has-error")).toBeNull();
  fireEvent.click(screen.getByText("Submit"));
  rerender(form(1));
  expect(screen.queryByText(/is missing|Choose/)).toBeNull();
  fireEvent.click(screen.getByText("Previous"));
  expect([handlePrevious, handleClose].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
});

it("says what a field is for, that it is needed, what it means and what is wrong with it", () => {
  const change = vi.fn();
  const field = (error?: string) => (
    <TextField label="Offset" required hint="Added to each reading" {...{ error }} onChange={change} />
  );
  const { rerender } = render(field());
  const told = () => textsOf(".ant-form-item-label, .ant-form-item-explain-error, .ant-form-item-extra");
  expect(told()).toEqual(["Offset\u00a0*", "Added to each reading"]);
  rerender(field("It is no number"));
  expect(told()).toEqual(["Offset\u00a0*", "It is no number", "Added to each reading"]);
  // Who hears the page is told the same in the field.
  const notes = screen
    .getByLabelText(/^Offset/)
    .getAttribute("aria-describedby")!
    .split(" ");
  expect(notes.map((id) => document.getElementById(id)?.textContent)).toEqual([
    "It is no number",
    "Added to each reading",
  ]);
  // Another word may follow.
  type(/^Offset/, "Gate ");
  expect(change.mock.calls).toEqual([["Gate "]]);
});

it("draws no field anew that stays as it is while others are filled in", () => {
  Element.prototype.scrollIntoView = () => {};
  const draw = vi.fn(() => <input />);
  const Control = () => draw();
  const row = (
    <Field label="Place" name="place">
      <Control />
    </Field>
  );
  const form = () => (
    <ThemeProvider>
      <FormDrawer
        title="Add"
        problems={{ name: "The name is missing" }}
        onStopped={() => {}}
        submit={async () => undefined}
        onClose={() => {}}
      >
        {row}
      </FormDrawer>
    </ThemeProvider>
  );
  const { rerender } = render(form());
  rerender(form());
  expect(draw).toHaveBeenCalledOnce();
  fireEvent.click(screen.getByText("Submit"));
  draw.mockClear();
  rerender(form());
  expect(draw).not.toHaveBeenCalled();
});
