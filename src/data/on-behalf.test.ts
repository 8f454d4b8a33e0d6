import { afterEach, expect, test, vi } from "vitest";
import type { PageProps, UserAccess } from "./access";
import { getCustomerAccess, propsOnBehalf } from "./on-behalf";
import { replyOf } from "./requests/outcome";
import { phoneZone } from "./time";

afterEach(() => vi.unstubAllGlobals());

const partner = {
  client_id: 1100,
  client_name: "Hire",
  application_id: 17,
  application_name: "IoT Platform",
  app_name: "iot-platform",
  vendor_id: 1,
  vendor_name: "Kelvra",
  vendor_logo: "kelvra.png",
  template_id: 17,
  customer_type: [2],
  is_white_label: false,
  user_id: 40,
  user_name: "Gina",
  logged_in_user_client_id: 1100,
  logged_in_user_role_type: 1,
  enabled_features: ["RemoteControl:RemoteControl"],
  plan_description: { remote_control: true },
  thing_list: { things: [] },
  get_app: "fleet",
  checkCustomerTankora: true,
  bannerToBeShown: true,
  getViewAccess: () => true,
  getRemoteAccess: () => true,
  getRemoteLockAccess: () => false,
  user_preferences: { timezone: "Europe/London", time_format: "12_hr" },
} as unknown as PageProps;

const access: UserAccess = {
  client_id: 7,
  client_name: "Mills",
  application_id: 16,
  application_name: "DG Monitoring",
  vendor_id: 1100,
  vendor_name: "Hire",
  vendor_logo: "hire.png",
  template_id: 19,
  is_white_label: true,
  logged_in_user: 41,
  logged_in_user_name: "",
  logged_in_user_client_id: 1101,
  logged_in_user_role_type: 2,
  access_list: ["Reports:Scheduled"],
  features: ["RemoteLock:RemoteLock"],
  plan_details: { dashboard: true },
  user_preferences: { timezone: "Asia/Dubai", time_format: "24_hr" },
};

test("a page that shows a customer to a partner has the customer's names, rights and plan", () => {
  const props = propsOnBehalf(partner, { id: 7, applications: [16] }, access);
  const { getViewAccess, getRemoteAccess, getRemoteLockAccess, ...rest } = props;
  expect(rest).toEqual({
    dg_in_iot_mode: true,
    client_id: 7,
    client_name: "Mills",
    application_id: 16,
    application_name: "DG Monitoring",
    app_name: "DG Monitoring",
    vendor_id: 1100,
    vendor_name: "Hire",
    vendor_logo: "hire.png",
    template_id: 19,
    is_white_label: true,
    enabled_features: ["RemoteLock:RemoteLock"],
    plan_description: { dashboard: true },
    user_id: 41,
    user_name: "User",
    logged_in_user_client_id: 1101,
    logged_in_user_role_type: 2,
    // What the partner's own pages go by.
    host_app_name: "iot-platform",
    iotViewsVendorId: 1100,
    ownPlace: { client_id: 1100, application_id: 17 },
    parent_timezone: "Europe/London",
    customer_type: [2],
    checkCustomerTankora: false,
    bannerToBeShown: false,
    user_preferences: { timezone: "Asia/Dubai", time_format: "12_hr" },
  });
  expect([getViewAccess(["Reports:Scheduled"]), getViewAccess(["Reports:Customized"])]).toEqual([
    true,
    false,
  ]);
  expect([getRemoteAccess(), getRemoteLockAccess?.()]).toEqual([false, true]);
});

test("a customer without a zone has the phone's, not the looker's, and the variant pages go by no plan", () => {
  const props = propsOnBehalf(partner, { id: 7 }, { ...access, template_id: 24, user_preferences: {} });
  expect(props.user_preferences).toEqual({ timezone: phoneZone, time_format: "12_hr" });
  expect(props.plan_description).toBeUndefined();
});

test.each([
  ["air quality", [16, 6], "environment-monitoring", 6],
  ["generators", [16], "dg-monitoring", 16],
])("a partner's rights at a customer with %s are those of that application", async (...row) => {
  const [, applications, slug, application_id] = row;
  const fetch = vi.fn(async (_address: string) => Response.json({ status: "success", application_id: "16" }));
  vi.stubGlobal("fetch", fetch);
  const customer = { id: 7, applications };
  const reply = await replyOf(getCustomerAccess(customer));
  expect(fetch.mock.calls[0]![0]).toMatch(new RegExp(`/7/.*${slug}`));
  expect(propsOnBehalf(partner, customer, reply).application_id).toBe(application_id);
});
