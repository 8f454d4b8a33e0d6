import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { updateUserDocuments } from "@/data/endpoints/customers";
import type { RentalOrder } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import type { OrdersHost } from "../host";
import { vendorOfType } from "../rules";
import { OrderStep } from "./OrderStep";

vi.mock("@/data/endpoints/customers", () => ({ updateUserDocuments: vi.fn() }));
vi.mock("@/kit/feedback/notify-user");

const picture = { front: "/front.png" };
const order = {
  order_id: 5,
  customer_id: 7,
  user_list: [{ id: 8, documents: { aadhar: picture, driving_licence: picture } }],
} as RentalOrder;

test("a rejection whose answer is lost with the network leaves its remarks, and no box ticked", async () => {
  const lost = new RequestFailure("failed", "No answer came.", true);
  const askOrder = vi.fn(async () => order);
  const vendor = vendorOfType("bike_rental", { vendor_id: 1, role_type: 1 });
  const host = { vendor, askOrder, onChanged: vi.fn() } as unknown as OrdersHost;
  render(<OrderStep host={host} step="doc-verification" order_id={5} />);

  const remarks = await screen.findByLabelText<HTMLInputElement>("Remarks");
  fireEvent.change(remarks, { target: { value: "Blurred" } });
  vi.mocked(updateUserDocuments).mockImplementation(async () => {
    askOrder.mockRejectedValueOnce(lost);
    throw lost;
  });
  await act(async () => screen.getByText("Reject").click());
  expect(vi.mocked(updateUserDocuments).mock.lastCall).toEqual([
    { vendor_id: 1, client_id: 7, user_id: 8 },
    { aadhar_verified: 2, dl_verified: 2, document_remarks: "Blurred" },
  ]);
  await act(async () => screen.getByText("Try again").click());

  const licence = await screen.findByRole<HTMLInputElement>("checkbox", { name: "Driving License" });
  expect(licence.checked).toBe(false);
  expect(screen.queryByText("Approve")).toBeNull();
  fireEvent.click(licence);
  expect(screen.getByLabelText<HTMLInputElement>("Remarks").value).toBe("Blurred");
});
