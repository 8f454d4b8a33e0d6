import { act, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { setUserZone, userZone } from "@/data/time";
import { NewReportTemplates } from "./NewReportTemplates";

vi.mock("@/data/endpoints/customers", () => ({
  getClientCustomersList: async () => ({ status: "success", customers: [{ id: 7, name: "Customer" }] }),
}));
vi.mock("@/data/endpoints/session", () => ({
  getCustomerApplicationDetails: async () => ({
    status: "success",
    user_preferences: { timezone: "Asia/Dubai" },
  }),
}));
vi.mock("./SectionLanding", () => ({ SectionLanding: () => undefined }));

test("over a customer's tiles, too, times are the customer's", async () => {
  const partner = {
    client_id: 1100,
    customer_type: [2],
    enabled_features: [],
    user_preferences: { timezone: "Asia/Kolkata" },
    location: { pathname: "/iot-platform/reports", search: "?client_id=7" },
  } as unknown as PageProps;
  setUserZone("Asia/Kolkata");
  await act(async () => render(<NewReportTemplates {...partner} />));
  expect(userZone()).toBe("Asia/Dubai");
});
