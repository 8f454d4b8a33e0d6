import { expect, test, vi } from "vitest";
import {
  getAllApplications,
  getClientCustomersList,
  getCustomerInfo,
  getZohoCustomersList,
  updateUserDocuments,
} from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { getClientUsersList } from "@/data/endpoints/users";
import { loadAssetTypes, loadPartnerOptions, loadSources, loadStaffOptions, loadZohoOptions } from "./load";
import { uploadCustomerDocs } from "./save";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/users");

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
  // The owner's own application knows those of all others.
  expect(vi.mocked(getApplicationThingCategories).mock.lastCall).toEqual([12]);
});

test("a form knows what there is to give and what the partner sells, and begins without neither", async () => {
  const applications = [{ id: 16, name: "DG" }];
  const sold = { 16: { plan_ids: [2] } };
  const answer = () => {
    vi.mocked(getAllApplications).mockResolvedValue({ status: "success", applications } as never);
    vi.mocked(getCustomerInfo).mockImplementation(async (id) => ({
      status: "success",
      application_details: id === 57 ? [{ application_id: 17, applications: sold }] : [],
    }));
  };
  answer();
  expect(await loadSources(57)).toMatchObject({
    catalogue: { applications, templates: [] },
    partner: { id: 57, resold: sold },
  });
  for (const endpoint of [getAllApplications, getCustomerInfo]) {
    vi.mocked(endpoint).mockResolvedValue({ status: "failure", message: "Too busy." } as never);
    await expect(loadSources(57)).rejects.toThrow("Too busy.");
    answer();
  }
});

test.each([
  ["partners", getClientCustomersList, loadPartnerOptions],
  ["users", getClientUsersList, loadStaffOptions],
  ["Zoho customers", getZohoCustomersList, loadZohoOptions],
  ["asset types", getApplicationThingCategories, loadAssetTypes],
])("%s that can't be loaded are no empty choice", async (_, endpoint, load) => {
  vi.mocked<() => Promise<unknown>>(endpoint as never).mockResolvedValue({
    status: "failure",
    message: "Too busy.",
  });
  await expect(load()).rejects.toThrow("Too busy.");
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
