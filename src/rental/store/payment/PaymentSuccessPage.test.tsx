import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getUserProfile } from "@/data/endpoints/session";
import { pictureEndingOf, uploadSide } from "@/data/identity-documents";
import { PaymentSuccessPage } from "./PaymentSuccessPage";

vi.mock("@/data/endpoints/session");
vi.mock("@/data/identity-documents", { spy: true });

const sent = { aadhar: { front: "a1", back: "a2" }, driving_licence: { front: "d1", back: "" } };

test.each([
  ["has sent them", { Status: "Success", ...sent }, false],
  ["lacks a side", { Status: "Success", ...sent, aadhar: { front: "a1", back: "" } }, true],
  ["may have sent them, which can't be known", { Status: "Failure" }, true],
])("who has paid for a ride and %s is asked for documents: %#", async (_name, profile, isAsked) => {
  vi.mocked(getUserProfile).mockResolvedValue(profile);
  await act(async () => render(<PaymentSuccessPage client_id={3} isEarlier={false} onDone={noop} />));
  screen.getByText("Your order has been placed!");
  expect(screen.queryByText("Upload documents for hassle-free pickup from Hub!") !== null).toBe(isAsked);
});

test("a document that is sent right after the payment goes to the rider's own, and nobody leaves while it is on its way", async () => {
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  let fail = () => {};
  vi.mocked(uploadSide).mockReturnValue(
    new Promise((resolve) => (fail = () => resolve({ kind: "failed", message: "Upload Failed!" }))),
  );
  await act(async () => render(<PaymentSuccessPage client_id={3} isEarlier={false} onDone={noop} />));
  const isHeld = () => screen.getByText("Go to My Rides").closest("button")!.disabled;
  expect(isHeld()).toBe(false);
  const files = [new File(["x"], "front.png", { type: "image/png" })];
  const [front] = document.querySelectorAll("input[type=file]");
  await act(async () => void fireEvent.change(front!, { target: { files } }));
  await vi.waitFor(() => expect(uploadSide).toHaveBeenCalled());
  expect([isHeld(), ...vi.mocked(uploadSide).mock.lastCall!.slice(0, 2)]).toEqual([true, 3, "aadhar_front"]);
  await act(async () => fail());
  await vi.waitFor(() => expect(isHeld()).toBe(false));
});
