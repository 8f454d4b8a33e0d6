import type { DevicePageProps } from "@/devices";
import { expect, test, vi } from "vitest";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getApplicationThingCategories, getVendorThingsList } from "@/data/endpoints/things";
import { loadNames, loadRentalThings } from "./load";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things", { spy: true });

test("only what a partner rents out is listed, not all its things", async () => {
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success", things: [] });
  await loadRentalThings({ client_id: 9, application_id: 17 } as DevicePageProps);
  expect(getVendorThingsList).toHaveBeenCalledWith({ vendor_id: 9, application_id: 17 }, { rental: true });
});

test("the platform's owner reads the names of all customers, and a partner those of its own", async () => {
  const status = "success";
  vi.mocked(getApplicationThingCategories).mockResolvedValue({ status, things_categories: [] } as never);
  vi.mocked(getClientCustomersList).mockImplementation(async (client_id) => ({
    status,
    customers: [{ id: 30, name: `Renter known to ${client_id}` }],
  }));
  const namesFor = async (application_id: number) => {
    const page = { client_id: 9, client_name: "Northfield", application_id } as DevicePageProps;
    const { customers } = await loadNames(page);
    return [vi.mocked(getApplicationThingCategories).mock.lastCall, customers.map(({ name }) => name)];
  };
  expect(await namesFor(17)).toEqual([[17], ["Northfield", "Renter known to 9"]]);
  expect(await namesFor(12)).toEqual([[12], ["Northfield", "Renter known to 1"]]);
});
