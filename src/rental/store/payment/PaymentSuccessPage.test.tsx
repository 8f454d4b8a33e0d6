import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getUserProfile } from "@/data/endpoints/session";
import { PaymentSuccessPage } from "./PaymentSuccessPage";

vi.mock("@/data/endpoints/session");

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
