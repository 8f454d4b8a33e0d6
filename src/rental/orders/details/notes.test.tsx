import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { addOrderFeedback, getOrderFeedbacks, getRentalOrderNotes } from "@/data/endpoints/rental";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { setUserZone } from "@/data/time";
import { press } from "@/kit/fake-user";
import { vendorOfType } from "../rules";
import { RentalFeedback } from "./RentalFeedback";
import { RentalNotesList } from "./RentalNotesList";

vi.mock("@/data/endpoints/rental");

const written = { added_by: 70, added_at: Date.parse("2026-11-17T16:05+05:30") / 1000 };
const people = { 70: "Asha" };

test("a feedback is sent with its rating and words, and is then listed with who left it, beside an empty form", async () => {
  setUserZone("Asia/Kolkata");
  vi.mocked(addOrderFeedback).mockResolvedValue({ status: "success" });
  vi.mocked(getOrderFeedbacks).mockResolvedValue({
    status: "success",
    feedbacks: [{ ...written, feedback: { rating: 4, message: "Quiet" } }],
  });
  render(<RentalFeedback client_id={5} orderId={4} allUsersList={people} onClose={noop} />);
  await press("Save");
  expect(addOrderFeedback).not.toHaveBeenCalled();
  fireEvent.click(screen.getByLabelText("Satisfied"));
  fireEvent.change(screen.getByLabelText(/Describe/), { target: { value: " Quiet " } });
  // Who looks at the former ones meanwhile finds all as entered.
  fireEvent.click(screen.getByText("Feedbacks"));
  fireEvent.click(screen.getByText("New Feedback"));
  await press("Save");
  const ids = { client_id: 5, application_id: 16, order_id: 4 };
  expect(vi.mocked(addOrderFeedback).mock.lastCall).toEqual([
    ids,
    { feedback: { rating: 4, message: "Quiet" } },
  ]);
  expect(vi.mocked(getOrderFeedbacks).mock.lastCall).toEqual([ids]);
  const listed = await screen.findByRole("listitem");
  expect(listed.textContent).toMatch(/^Asha, 17 Nov 04:05 PM.*Satisfied.*Quiet$/);
  fireEvent.click(screen.getByText("New Feedback"));
  expect(screen.getByLabelText<HTMLInputElement>("Satisfied").checked).toBe(false);
  expect(screen.getByLabelText<HTMLInputElement>(/Describe/).value).toBe("");
  expect(screen.queryByText(/^Asha/)).toBeNull();
  vi.mocked(getOrderFeedbacks).mockResolvedValueOnce({ status: "failure", message: "Not now" } as never);
  fireEvent.click(screen.getByText("Feedbacks"));
  await screen.findByText("Not now");
  expect(screen.queryByText("No feedbacks added yet!")).toBeNull();
  await press("Try again");
  await screen.findByText(/^Asha/);
  // Whoever gets no answer to one finds it there, if it was saved.
  fireEvent.click(screen.getByText("New Feedback"));
  fireEvent.click(screen.getByLabelText("Neutral"));
  vi.mocked(addOrderFeedback).mockRejectedValueOnce(new RequestFailure("failed", "No answer came.", true));
  await press("Save");
  expect(vi.mocked(addOrderFeedback).mock.lastCall).toEqual([ids, { feedback: { rating: 3 } }]);
  await screen.findByText(/^Asha/);
});

test("beside a form stands the latest note, until the others are asked for, or why they can't be had", async () => {
  setUserZone("Asia/Kolkata");
  vi.mocked(getRentalOrderNotes).mockResolvedValue({
    status: "success",
    notes: [{ ...written, note: "Calls back" }, { note: "Comes late" }],
  });
  const vendor = vendorOfType("test_drive", { vendor_id: 5 });
  await act(async () =>
    render(<RentalNotesList vendor={vendor} order_id={4} allUsersList={people} viewMore />),
  );
  const notes = () => screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  expect(notes()).toEqual(["Calls backAsha, 17 Nov 04:05 PM"]);
  fireEvent.click(screen.getByRole("button", { name: "View more" }));
  expect(notes()).toEqual(["Calls backAsha, 17 Nov 04:05 PM", "Comes late"]);
  fireEvent.click(screen.getByRole("button", { name: "View less" }));
  expect(notes()).toEqual(["Calls backAsha, 17 Nov 04:05 PM"]);
  expect(vi.mocked(getRentalOrderNotes).mock.lastCall).toEqual([
    { vendor_id: 5, application_id: 16, order_id: 4 },
  ]);
  cleanup();
  vi.mocked(getRentalOrderNotes).mockResolvedValue({ status: "failure", message: "Not now" });
  await act(async () =>
    render(<RentalNotesList vendor={vendor} order_id={4} allUsersList={people} onClose={noop} />),
  );
  screen.getByText(/Not now/);
  expect(screen.queryByText("No notes added yet!")).toBeNull();
});
