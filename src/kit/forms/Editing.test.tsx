import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { Outcome } from "@/data/requests/outcome";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { askIfUnsaved, HoldsEntries } from "./HoldsEntries";
import { RecordDrawer } from "./RecordDrawer";

interface Rental {
  id: number;
  price: number;
  hours: number;
  note: string;
}

/** A form over a rental whose price holds for its hours; the platform may store another one meanwhile. */
async function setUp() {
  const place = { stored: { id: 7, price: 240, hours: 8, note: "" } };
  const send = vi.fn(async (draft: Omit<Rental, "id">, stored?: Rental) => {
    place.stored = { ...stored!, ...draft };
    return { status: "success" };
  });
  const Form = () => {
    const [outcome, setOutcome] = useState<Outcome<unknown>>();
    return (
      <RecordDrawer
        title="Rental"
        onClose={noop}
        ask={async () => place.stored}
        draftOf={({ price, hours, note }: Rental = place.stored) => ({ price, hours, note })}
        together={({ price, hours }) => ({ Price: String(price), Hours: String(hours) })}
      >
        {({ draft, change, save }) => (
          <>
            <output>{`${draft.price} for ${draft.hours} h ${draft.note}`}</output>
            <button onClick={() => change({ hours: 12, note: "Gate 2" })}>Enter</button>
            <button onClick={() => void save(send, noop).then(setOutcome)}>Save</button>
            {outcome?.kind === "failed" && <p role="alert">{outcome.message}</p>}
          </>
        )}
      </RecordDrawer>
    );
  };
  render(<Form />, { wrapper: ThemeProvider });
  await screen.findByText("Enter");
  const press = (name: string) => act(async () => void fireEvent.click(screen.getByText(name)));
  return { place, send, press, shown: () => screen.getByRole("status").textContent };
}

test("a price that somebody else has changed is read, with the own entries beside it, before any of it is saved", async () => {
  const { place, send, press, shown } = await setUp();
  await press("Enter");
  place.stored = { ...place.stored, price: 300 };
  await press("Save");
  expect(screen.getByRole("alert").textContent).toContain(
    "somebody else has changed this meanwhile. Price: 300",
  );
  expect(send).not.toHaveBeenCalled();
  expect(shown()).toBe("300 for 12 h Gate 2");
  await press("Save");
  expect(place.stored).toEqual({ id: 7, price: 300, hours: 12, note: "Gate 2" });
});

test("what takes a form's place asks first where entries would be lost, but not once they are being saved", async () => {
  const { send, press } = await setUp();
  // Another form on the page holds nothing.
  render(<HoldsEntries when={() => false} />);
  const leave = vi.fn();
  askIfUnsaved(leave);
  expect(leave).toHaveBeenCalledTimes(1);

  await press("Enter");
  act(() => askIfUnsaved(leave));
  await screen.findByText("Are you sure you want to discard new changes?");
  expect(leave).toHaveBeenCalledTimes(1);
  fireEvent.click(screen.getByRole("button", { name: "Discard" }));
  expect(leave).toHaveBeenCalledTimes(2);

  send.mockResolvedValueOnce({ status: "failure" });
  await press("Save");
  act(() => askIfUnsaved(leave));
  expect(leave).toHaveBeenCalledTimes(2);

  send.mockReturnValueOnce(new Promise(noop));
  await press("Save");
  askIfUnsaved(leave);
  expect(leave).toHaveBeenCalledTimes(3);
});
