import { act, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { UserAccess } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getApplicationDetails } from "@/data/endpoints/session";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { userZone } from "@/data/time";
import { App } from "./App";
import type { LayoutProps } from "./layout-props";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/session");
vi.mock("@/data/endpoints/things");
let layout: LayoutProps;
vi.mock("./AppLayout", () => ({ AppLayout: (props: LayoutProps) => void (layout = props) }));

const same = {
  client_id: 3001,
  client_name: "Mills",
  application_id: 16,
  application_name: "DG Monitoring",
  vendor_id: 1100,
  vendor_name: "Hire",
  template_id: 17,
  customer_type: [2],
  is_white_label: false,
  logged_in_user_role_type: 2,
  logged_in_user_client_id: 1100,
};
const record: UserAccess = {
  ...same,
  status: "success",
  client_logo: "mills.png",
  vendor_logo: "hire.png",
  logged_in_user: 7,
  logged_in_user_name: "Gina",
  access_list: ["View:View"],
  features: ["ServiceManagement:ServiceManagement"],
  plan_details: { dashboard: true },
  user_preferences: { timezone: "Asia/Kolkata", time_format: "24_hr", language: "en" },
};

test("the pages hear who looks at whose things, and of preferences that have just been changed", async () => {
  const things = [{ id: 5, name: "DG 1", category: 18 }] as Thing[];
  vi.mocked(getApplicationDetails).mockResolvedValue(record);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  const router = { location: { pathname: "/" }, history: {} };
  render(<App {...({ ...router, t: String } as unknown as App["props"])} />);
  await act(async () => void (await layout.getUserAccess(3001)));
  expect(layout.pageProps).toMatchObject({
    ...same,
    app_name: "dg-monitoring",
    vendor_logo: "hire.png",
    user_id: 7,
    user_name: "Gina",
    enabled_features: ["ServiceManagement:ServiceManagement"],
    plan_description: { dashboard: true },
    user_preferences: { timezone: "Asia/Kolkata", time_format: "24_hr", language: "en" },
    thing_list: { things },
    get_app: "dg",
  });
  expect(layout.pageProps.getViewAccess(["View:View"])).toBe(true);
  expect(layout.pageProps.getViewAccess(["DDS:DDS"])).toBe(false);
  expect(layout.access.head_side_object_data!.header_component.header).toMatchObject({
    logo: "mills.png",
    vendor_logo: "hire.png",
    company_name: "Mills",
  });

  await act(async () => layout.changePreferences({ timezone: "Asia/Dubai", time_format: "12_hr" }));
  expect(layout.pageProps.user_preferences).toEqual({
    timezone: "Asia/Dubai",
    time_format: "12_hr",
    language: "en",
  });
  expect(userZone()).toBe("Asia/Dubai");
});
