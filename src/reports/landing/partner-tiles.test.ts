import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { loadPartnerOffer } from "./partner-tiles";

vi.mock("./requests", () => ({ sendsMessages: async () => true, hasGenerators: async () => true }));

const [OWNER, PARTNER] = [12, 17];
const hub = "/iot-platform/reports";
const inHub = { dg_in_iot_mode: true };
// The only one that stays in the hub.
const alertUsageInHub = "Alert Usage Report: /iot-platform/dg-monitoring/oem-reports/alert-delivery-report";
const section = "/iot-platform/partner-reports";
const availability = "Reports:DataAvailability";

test.each<[string, Partial<PageProps>, "hub" | "section", string[]]>([
  [
    "a rental partner on the hub's page",
    { ...inHub, application_id: PARTNER, customer_type: [4] },
    "hub",
    [`MachineInfo Report: ${hub}/machine-info-report`, alertUsageInHub],
  ],
  [
    "a maker of machines on the hub's page",
    { ...inHub, application_id: PARTNER, customer_type: [1], enabled_features: [availability] },
    "hub",
    [alertUsageInHub, `DG Status Report: ${hub}/dg-status-report`],
  ],
  [
    "a reseller in the reports section",
    { application_id: PARTNER, customer_type: [2], enabled_features: [availability] },
    "section",
    [
      `Alert Usage Report: ${section}/alert-delivery-report`,
      `Data Availability Report: ${section}/data-availability-report`,
      `DG Status Report: ${section}/dg-status-report`,
    ],
  ],
  [
    "the platform's staff on the hub's page",
    { ...inHub, application_id: OWNER },
    "hub",
    ["Fuel Delivery Report: /kelvra-x/reports/fuel-delivery-report"],
  ],
])("%s is offered its reports", async (_, partner, place, offered) => {
  const page = { client_id: 1100, enabled_features: [], ...partner } as unknown as PageProps;
  const { tiles, failure } = await loadPartnerOffer(page, place);
  expect([tiles.map(({ label, page }) => `${label}: ${page}`), failure]).toEqual([offered, undefined]);
});
