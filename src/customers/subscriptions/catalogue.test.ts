import { expect, test, vi } from "vitest";
import { getClientCustomersList, getPlatformDashboardData } from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { loadCatalogue, partyOf, typeNameOf } from "./catalogue";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

test("all real customers can be billed but the platform's owner, for the types that are served", async () => {
  const status = "success";
  const customers = [
    { id: 1, name: "Kelvra" },
    { id: 7, name: "Mill" },
  ];
  vi.mocked(getClientCustomersList).mockResolvedValue({ status, customers });
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status,
    applications: [{ id: 16, categories: [18, 71] }],
    things_categories: [
      { id: 71, name: "Tank" },
      { id: 18, name: "DG Set" },
      { id: 42, name: "Station" },
    ],
  } as never);
  vi.mocked(getPlatformDashboardData).mockResolvedValue({
    status,
    device_type_array: [{ id: 18, name: "Gateway" }],
  } as never);
  const catalogue = await loadCatalogue({ client_id: 1, application_id: 12, client_name: "Kelvra" });
  expect(vi.mocked(getClientCustomersList).mock.lastCall).toEqual([1, { account_type: "production" }]);
  expect(catalogue.customer_list).toEqual([customers[1]]);
  expect(catalogue.thing_types.map(({ name }) => name)).toEqual(["DG Set", "Tank"]);
  expect([1, 7, 9, undefined].map((id) => partyOf(catalogue, id))).toEqual(["Kelvra", "Mill", "#9", "-"]);
  const types = ["thing", "device", undefined].map((basis) =>
    typeNameOf(catalogue, { basis, thing_type: 18 }),
  );
  expect(types).toEqual(["DG Set", "Gateway", "DG Set"]);
  // A customer who looks at its own subscriptions knows no others.
  const own = await loadCatalogue({ client_id: 7, application_id: 16, client_name: "Mill", vendor_id: 57 });
  expect(own.customer_list).toEqual([{ id: 7, name: "Mill", applications: [16], vendor_id: 57 }]);
  expect(own.failure).toBeUndefined();
});
