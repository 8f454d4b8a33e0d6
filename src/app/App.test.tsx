import { act, render } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { UserAccess } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getApplicationDetails } from "@/data/endpoints/session";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { settings } from "@/data/settings";
import { customerZone, isOnCustomersClock, userZone } from "@/data/time";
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
  plan_details: { dashboard: true, remote_control: true },
  user_preferences: { timezone: "Asia/Kolkata", time_format: "24_hr", language: "en", currency: "aed" },
};

const open = () => {
  const router = { location: { pathname: "/" }, history: { push: noop } };
  render(<App {...({ ...router, t: String } as unknown as App["props"])} />);
};

test("the pages hear who looks at whose things, and of preferences that have just been changed", async () => {
  const things = [{ id: 5, name: "DG 1", category: 18 }] as Thing[];
  vi.mocked(getApplicationDetails).mockResolvedValue(record);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_time_zone: "Europe/London" });
  open();
  await act(async () => void (await layout.getUserAccess(3001)));
  expect(layout.pageProps).toMatchObject({
    ...same,
    app_name: "dg-monitoring",
    vendor_logo: "hire.png",
    user_id: 7,
    user_name: "Gina",
    enabled_features: ["ServiceManagement:ServiceManagement"],
    plan_description: { dashboard: true, remote_control: true },
    user_preferences: { timezone: "Asia/Kolkata", time_format: "24_hr", language: "en" },
    thing_list: { things },
    get_app: "dg",
    // Who looks at a customer's pages orders no fuel there.
    checkCustomerTankora: false,
    bannerToBeShown: false,
  });
  expect(["dashboard", "things"].map((path) => layout.pageProps.isServed!(`/${path}`))).toEqual([
    true,
    false,
  ]);
  expect([userZone(), customerZone()]).toEqual(["Asia/Kolkata", "Europe/London"]);
  expect(layout.pageProps.getViewAccess(["View:View"])).toBe(true);
  expect(layout.pageProps.getViewAccess(["DDS:DDS"])).toBe(false);
  expect(layout.pageProps.getRemoteAccess()).toBe(true);
  expect(layout.pageProps.getRemoteLockAccess?.()).toBe(false);
  expect(layout.pageProps.viewDataAccess!()).toBe(false);
  expect(layout.access.head_side_object_data!.header_component.header).toMatchObject({
    logo: "mills.png",
    vendor_logo: "hire.png",
    change_pass_link: expect.stringMatching(/\/accounts\/forgot$/),
    company_name: "Mills",
  });

  const changes = { timezone: "Asia/Dubai", time_format: "12_hr" as const };
  await act(async () => layout.setUserName("Gina Moor"));
  expect([layout.access.user_name, layout.pageProps.user_name]).toEqual(["Gina Moor", "Gina Moor"]);
  await act(async () => layout.changePreferences({ ...changes, language: "it" }));
  // What the dialog doesn't change stays.
  expect(layout.pageProps.user_preferences).toEqual({ ...changes, language: "it", currency: "aed" });
  expect(userZone()).toBe("Asia/Dubai");
  // The web view translates the pages from now on.
  expect(document.body.classList.contains("translate")).toBe(true);
  // What is chosen on one page holds for the next.
  const chosen = { ...layout.pageProps.currentUserPreferences, map_cluster_view: true };
  await act(async () => layout.pageProps.updateCurrentUserPreference!(chosen));
  expect(layout.pageProps.currentUserPreferences).toEqual({
    ...changes,
    language: "it",
    currency: "aed",
    map_cluster_view: true,
  });
});

test("a new partner's first machine brings its views into the menu, without another sign-in", async () => {
  const partner = { application_id: 17, client_id: 1100, logged_in_user_client_id: 1100 };
  const features: UserAccess["features"] = ["RemoteLock:RemoteLock", "AccessThingData:AccessThingData"];
  vi.mocked(getApplicationDetails).mockResolvedValue({ ...record, ...partner, features });
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_time_zone: "Asia/Kolkata" });
  localStorage.setItem("Application-Id", "17");
  open();
  await act(async () => void (await layout.getUserAccess(1100)));
  const hasViews = () =>
    layout.access.head_side_object_data!.header_component.sider.menu_items.some(
      ({ page_name }) => page_name === "Views",
    );
  expect([hasViews(), layout.pageProps.is_iot_enabled]).toEqual([false, false]);
  const things = [{ id: 5, name: "DG 1", category: 18, is_iot_enabled: 1 }] as Thing[];
  await act(async () => layout.pageProps.noteThings!({ things }));
  expect([hasViews(), layout.pageProps.is_iot_enabled]).toEqual([true, true]);
  const viewOf = (...categories: number[]) => layout.pageProps.supportedViewsPage!("real-time", categories);
  expect([viewOf(18), viewOf()]).toEqual([18, false]);
  expect(layout.pageProps.getRemoteLockAccess!()).toBe(true);
  // The things of its customers may go by another one.
  expect([userZone(), customerZone(), isOnCustomersClock(0)]).toEqual([
    "Asia/Kolkata",
    "Asia/Kolkata",
    false,
  ]);
  // Plans are for customers, and at home everybody may order fuel.
  expect(layout.pageProps).toMatchObject({ plan_description: undefined, checkCustomerTankora: true });
});

test("whose stations report to a pollution control board is told so on every page", async () => {
  vi.mocked(getApplicationDetails).mockResolvedValue(record);
  const things = [{ id: 5, name: "Chimney", category: 21 }] as Thing[];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  open();
  await act(async () => void (await layout.getUserAccess(3001)));
  expect(layout.pageProps.bannerToBeShown).toBe(true);
});

test.each([
  ["the owner's staff are sent on to the web application", 12, 1, "Please Wait...", "#/web"],
  ["a partner's people stay", 17, 1100, "", "#/iot-platform/things"],
])("at an address of the partners' application %s", async (_, application_id, client_id, shown, address) => {
  Object.assign(settings, { PLATFORM_WEB_APP_URL: "#/web" });
  vi.mocked(getApplicationDetails).mockResolvedValue({
    ...record,
    application_id,
    client_id,
    logged_in_user_client_id: client_id,
  });
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  localStorage.setItem("Application-Id", String(application_id));
  window.location.hash = "/iot-platform/things";
  open();
  await act(async () => void (await layout.getUserAccess(client_id)));
  expect([document.body.textContent, window.location.hash]).toEqual([shown, address]);
  window.location.hash = "";
});

test("who can't be told what there is to see, or may not come in, reads why", async () => {
  vi.mocked(getApplicationDetails)
    .mockRejectedValueOnce(new RequestFailure("failed", "Not now."))
    .mockResolvedValueOnce({ status: 403, message: "Your plan has ended." })
    .mockResolvedValueOnce({ status: "failure", message: "Later." });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  open();
  await act(async () => void (await layout.getUserAccess(3001)));
  expect(layout.access.error_API_msg).toBe("Not now.");
  await act(async () => void (await layout.getUserAccess(3001)));
  expect(layout.access.unauthorised_access_msg).toBe("Your plan has ended.");
  expect(layout.access.error_API_msg).toBeUndefined();
  await act(async () => void (await layout.getUserAccess(3001)));
  expect(layout.access.unauthorised_access_msg).toBeUndefined();
  expect(layout.access.error_API_msg).toBe("Later.");
  // Another try is for whoever is signed in by then.
  localStorage.setItem("Client-Id", "3002");
  await act(async () => void (await layout.getUserAccess()));
  expect(vi.mocked(getApplicationDetails).mock.lastCall).toEqual(["3002"]);
  await act(async () => layout.setUnauthorisedAccess("Not your things."));
  expect(layout.access.unauthorised_access_msg).toBe("Not your things.");
});

test("the store's phone application has the store's pages once the phone has said which it is", async () => {
  open();
  expect(layout.isRentalStore).toBe(false);
  const say = (name: string) =>
    act(async () => window.dispatchEvent(new MessageEvent("message", { data: { type: "package", name } })));
  await say("com.zipparo");
  expect(layout.isRentalStore).toBe(true);
  await say("live.quenby");
  expect(layout.isRentalStore).toBe(false);
  // The next test's phone hasn't said it yet.
  await say("");
});

test("a rider who has signed out stays so until the next sign-in", async () => {
  open();
  await act(async () => layout.pageProps.setStoreLogout!());
  expect(layout.store_logout).toBe(true);
  await act(async () => layout.setStoreLogin());
  expect(layout.store_logout).toBe(false);
});

test("what an earlier sign-in may see never shows under the next, however late it comes", async () => {
  const answers: ((record: UserAccess) => void)[] = [];
  vi.mocked(getApplicationDetails).mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  open();
  const shown = () => layout.access.head_side_object_data?.header_component.header.company_name;
  const signIn = (client_id: number) => act(async () => void layout.getUserAccess(client_id));
  const answer = (position: number, changes: Partial<UserAccess>) =>
    act(async () => answers[position]!({ ...record, ...changes }));
  const lose = (position: number) =>
    act(async () => answers[position]!(Promise.reject(new RequestFailure("failed", "Not now.")) as never));
  await signIn(3001);
  await signIn(3002);
  await answer(1, { client_name: "Towers", access_list: [] });
  await answer(0, {});
  expect([shown(), layout.pageProps.getViewAccess(["View:View"])]).toEqual(["Towers", false]);

  const brand = { is_white_label: true, customizations: { portal_name: "Towers Watch" } };
  await signIn(3002);
  await answer(2, brand);
  expect(document.title).toBe("Towers Watch");
  await signIn(3001);
  expect(shown()).toBeUndefined();
  await act(async () => layout.clearAccess());
  await answer(3, brand);
  expect([shown(), document.title]).toEqual([undefined, "KELVRA"]);

  // Nor does what went wrong with it.
  await signIn(3001);
  await signIn(3002);
  await lose(4);
  expect(layout.access.error_API_msg).toBeUndefined();
  await lose(5);
  expect(layout.access.error_API_msg).toBe("Not now.");
});
