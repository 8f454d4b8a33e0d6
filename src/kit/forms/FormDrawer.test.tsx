import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { Input } from "antd";
import { expect, it, vi } from "vitest";
import type { Outcome } from "@/data/requests/outcome";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { FormDrawer } from "./FormDrawer";
import { FormField } from "./legacy/FormField";

it("runs one save at a time, can't be left meanwhile, and stays after a failure", async () => {
  let answer!: (outcome: Outcome<unknown>) => void;
  const submit = vi.fn(() => new Promise<Outcome<unknown>>((resolve) => (answer = resolve)));
  const onClose = vi.fn();
  render(
    <ThemeProvider>
      <FormDrawer title="Add" submit={submit} onClose={onClose}>
        <FormField id="name" label="Name" initialValue="Pump">
          <Input />
        </FormField>
      </FormDrawer>
    </ThemeProvider>,
  );
  const press = (...names: string[]) => names.forEach((name) => fireEvent.click(screen.getByText(name)));

  press("Submit", "Submit", "Cancel");
  await waitFor(() => expect(submit).toHaveBeenCalled());
  await act(async () => answer({ kind: "refused", message: "Not yours" }));
  await screen.findByText("Not yours");
  expect(submit.mock.calls).toEqual([[{ name: "Pump" }]]);
  expect(onClose).not.toHaveBeenCalled();

  press("Submit");
  await waitFor(() => expect(submit).toHaveBeenCalledTimes(2));
  await act(async () => answer({ kind: "done", reply: {} }));
  expect(onClose).toHaveBeenCalledOnce();
});
