import type { ReactNode } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, it, vi } from "vitest";
import type { Outcome } from "@/data/requests/outcome";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import type { Job } from "./Sending";

afterEach(() => {
  vi.useRealTimers();
});

const forms: [string, (submit: Job, field: ReactNode) => ReactNode][] = [
  [
    "drawer",
    (submit, field) => (
      <FormDrawer title="Add" okText="Save" submit={submit} onClose={noop}>
        {field}
      </FormDrawer>
    ),
  ],
  [
    "dialog",
    (submit, field) => (
      <ActionDialog title="Add" about={null} okText="Save" submit={submit} onClose={noop}>
        {field}
      </ActionDialog>
    ),
  ],
];

it.each(forms)("a field in a %s waits while it is sent, and goes on after a failure", async (_, form) => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  let answer!: (outcome: Outcome<unknown>) => void;
  const submit = () => new Promise<Outcome<unknown>>((resolve) => (answer = resolve));
  render(<ThemeProvider>{form(submit, <input aria-label="Name" />)}</ThemeProvider>);
  const field = screen.getByLabelText("Name");
  const waits = (expected: boolean) =>
    vi.waitFor(() => expect(field.closest("[inert]") !== null).toBe(expected));

  field.focus();
  fireEvent.click(screen.getByText("Save"));
  await waits(true);
  expect(document.activeElement).toBe(document.body);
  await act(async () => answer({ kind: "refused", message: "Not yours" }));
  await waits(false);
  expect(document.activeElement).toBe(field);

  fireEvent.click(screen.getByText("Save"));
  await waits(true);
  act(() => void vi.advanceTimersByTime(20_000));
  await waits(false);
});
