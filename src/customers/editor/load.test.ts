import { expect, test, vi } from "vitest";
import { getClientCustomersList, updateUserDocuments } from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { loadAssetTypes, loadPartnerOptions } from "./load";
import { uploadCustomerDocs } from "./save";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

test("a new customer can be given to each partner, whatever its account, and to no customer", async () => {
  const customers = [
    { id: 1, name: "Kelvra", is_vendor: 1 },
    { id: 57, name: "Northfield", is_vendor: 1 },
    { id: 7, name: "Mill" },
  ];
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", customers });
  expect(await loadPartnerOptions()).toEqual([{ value: 57, label: "Northfield" }]);
  expect(vi.mocked(getClientCustomersList).mock.lastCall).toEqual([
    1,
    { vendor_only: true, account_type: "all" },
  ]);
});

test("a partner can be limited to the kinds of things that its application serves", async () => {
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status: "success",
    applications: [
      { id: 6, name: "Air", categories: [42] },
      { id: 16, name: "DG", categories: [18, 71] },
    ],
    things_categories: [
      { id: 18, name: "DG Set", is_available_for_rent: true },
      { id: 42, name: "Station" },
      { id: 71, name: "Tank" },
    ],
  } as never);
  expect(await loadAssetTypes()).toMatchObject([
    { id: 18, name: "DG Set", is_available_for_rent: true },
    { id: 71, name: "Tank" },
  ]);
});

test("a new side of a rider's document goes up with the other one, and is approved", async () => {
  vi.mocked(updateUserDocuments).mockResolvedValue({ status: "success" });
  const rider = {
    contact_id: 8,
    aadhar: { front: "a1", back: "a2" },
    driving_licence: { front: "d1", back: "" },
  };
  await uploadCustomerDocs({ vendor_id: 2067, client_id: 7 }, rider, { aadhar_back: "new" });
  expect(vi.mocked(updateUserDocuments).mock.lastCall).toEqual([
    { vendor_id: 2067, client_id: 7, user_id: 8 },
    { aadhar: { front: "a1", back: "new" }, aadhar_verified: 1 },
  ]);
});
