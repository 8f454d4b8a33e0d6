import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getCustomerDevicesList } from "@/data/endpoints/devices";
import { getThingCategoryDetails, getThingInfo } from "@/data/endpoints/things";
import { loadDetails } from "./load";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/devices");
vi.mock("@/data/endpoints/things");

test.each([
  ["a partner's own thing", 9, "Partner Ltd", {}],
  ["that of a customer whose name can't be had", 5, "-", {}],
  ["a customer's own thing", 5, "Dairy", { application_id: 16, client_id: 5, client_name: "Dairy" }],
])("%s names as its customer: %3$s", async (_name, customer_id, customer_name, viewer) => {
  vi.mocked(getThingInfo).mockResolvedValue({ status: "success", id: 7, category: 18 } as never);
  for (const request of [getThingCategoryDetails, getCustomerDevicesList])
    vi.mocked(request).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "failure" } as never);
  const page = { application_id: 17, client_id: 9, client_name: "Partner Ltd", ...viewer } as PageProps;
  const known = { categoryData: { categories: [], applications: [] }, hasRow: false };
  const details = await loadDetails(page, { id: 7, customer_id, application_id: 16 }, known);
  expect(details.customer_name).toBe(customer_name);
});
