import { expect, test, vi } from "vitest";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import type { DevicePageProps } from "@/devices";
import { getCustomerData } from "./load";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

test.each([
  ["a rental partner", ["Boom Lift", "DG Set"], { application_id: 17, customer_type: [4] }],
  ["an end customer", ["Energy Meter"], { application_id: 4 }],
])("%s is offered %j", async (_, names, viewer) => {
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", customers: [] });
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status: "success",
    things_categories: [
      { id: 18, name: "DG Set", is_available_for_rent: 1 },
      { id: 67, name: "Vehicle" },
      { id: 72, name: "Energy Meter" },
      { id: 90, name: "Boom Lift", is_available_for_rent: 1 },
    ],
    applications: [
      { id: 16, name: "Generators", categories: [18, 67] },
      { id: 4, name: "Energy", categories: [72] },
      { id: 30, name: "Lifts", categories: [90] },
    ],
  });
  const page = { client_id: 9, match: { params: {} }, location: { search: "" }, ...viewer };
  const { typesOf } = await getCustomerData(page as unknown as DevicePageProps);
  expect(typesOf(9).map(({ name }) => name)).toEqual(names);
});
