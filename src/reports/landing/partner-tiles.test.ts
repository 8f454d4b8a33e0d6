import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { loadPartnerOffer } from "./partner-tiles";

afterEach(() => vi.unstubAllGlobals());

const [OWNER, PARTNER] = [12, 17];
const hub = "/iot-platform/reports";
const inHub = { dg_in_iot_mode: true };
// The only one that stays in the hub.
const alertUsageInHub = "Alert Usage Report: /iot-platform/dg-monitoring/oem-reports/alert-delivery-report";
const section = "/iot-platform/partner-reports";
const availability = "Reports:DataAvailability";

const answersWith = (application_id: number, category = 18, media = ["whatsapp"]) => ({
  [`/vendors/1100/applications/${application_id}/things/list`]: { things: [{ id: 1, category }] },
  "/customers/1100/details": { application_details: [{ application_id, alert_delivery_media: media }] },
});
const reseller: Partial<PageProps> = {
  application_id: PARTNER,
  customer_type: [2],
  enabled_features: [availability],
};

async function offerOf(
  partner: Partial<PageProps>,
  place: "hub" | "section",
  answers: Record<string, object> = answersWith(partner.application_id!),
) {
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  const page = { client_id: 1100, enabled_features: [], ...partner } as unknown as PageProps;
  const { tiles, failure } = await loadPartnerOffer(page, place);
  return [tiles.map(({ label, page }) => `${label}: ${page}`), failure?.message];
}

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
    reseller,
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
  [
    "the platform's staff in the reports section",
    { application_id: OWNER },
    "section",
    [
      "Alert Usage Report: /kelvra-x/partner-reports/alert-delivery-report",
      "Fuel Delivery Report: /kelvra-x/partner-reports/fuel-delivery-report",
      "Data Availability Report: /kelvra-x/partner-reports/data-availability-report",
    ],
  ],
])("%s is offered its reports", async (_, partner, place, offered) => {
  expect(await offerOf(partner, place)).toEqual([offered, undefined]);
});

test.each<[string, Record<string, object>, string[], string | undefined]>([
  ["without generators or paid messages", answersWith(PARTNER, 71, ["email"]), [], undefined],
  [
    "whose generators can't be asked for",
    {
      ...answersWith(PARTNER),
      [`/vendors/1100/applications/${PARTNER}/things/list`]: { status: "403", message: "Access denied" },
    },
    [`Alert Usage Report: ${section}/alert-delivery-report`],
    "Access denied",
  ],
])("a reseller %s has no report of them", async (_, answers, offered, failure) => {
  expect(await offerOf({ ...reseller, enabled_features: [] }, "section", answers)).toEqual([
    offered,
    failure,
  ]);
});
