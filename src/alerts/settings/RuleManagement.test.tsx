import { fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { RequestRecord } from "@/data/requests/services";
import type { AlertPageProps } from "./page-props";
import { RuleManagement } from "./RuleManagement";

const { answers, sent } = vi.hoisted(() => ({
  answers: {} as Record<string, object>,
  sent: [] as [url: string, body: unknown][],
}));
vi.mock("@/data/requests/services", async (actual) => {
  const answer = async ({ url, body }: RequestRecord) => {
    if (body) sent.push([url, JSON.parse(body)]);
    return { status: "success", ...answers[url] };
  };
  return { ...(await actual<object>()), requestPlatformApi: answer, requestUsersApi: answer };
});

const application = "/clients/3001/applications/16";
const alerts = `/alert-management${application}`;
const all = ["email", "sms", "whatsapp", "mobile_app"];
const user = (contact_id: number, first_name: string) => ({
  contact_id,
  first_name,
  role_details: [{ application_id: 16 }],
});

Object.assign(answers, {
  "/customers/3001/details": {
    application_details: [
      { application_id: 4, alert_delivery_media: ["email"] },
      { application_id: 16, alert_delivery_media: all },
    ],
  },
  [`${application}/things/list`]: {
    things: [
      { id: 7, name: "DG 1", category: 18, active_status: "active" },
      { id: 8, name: "Sold DG", category: 18, active_status: "inactive" },
      { id: 9, name: "Meter", category: 86, active_status: "active" },
      { id: 10, name: "Camera", category: 44, active_status: "active" },
    ],
    things_categories: [],
  },
  [`${application}/users/list`]: { user_details: [user(2, "Zoe"), user(1, "Abe")] },
  [`${alerts}/things/7/alert-rules/list`]: {
    alert_rules: [
      { id: 1, name: "Low Fuel", is_active: true, allowed_delivery_media: ["email", "sms"] },
      { id: 2, name: "Low Oil", is_active: true },
      { id: 3, name: "Overload" },
      { id: 4, name: "Silent", is_active: true, expression: { type: "offline" } },
    ],
  },
  [`${alerts}/users/1/things/7/alert-rules/list`]: {
    alert_rules: [
      { id: 1, is_email: true, is_sms: false },
      { id: 2, is_mobile_app: true, is_sms_enabled: false },
    ],
  },
});

const page = (search: string) =>
  ({
    application_id: 16,
    client_id: 3001,
    vendor_id: 1100,
    logged_in_user_role_type: 1,
    location: { pathname: "/alerts", search },
    history: {},
  }) as unknown as AlertPageProps;

/** The switches that are there, each with its state. */
const switches = () =>
  screen
    .getAllByRole("switch")
    .map((one) => `${one.getAttribute("aria-label")}: ${one.getAttribute("aria-checked")}`);

test("a user's switches are those of the rules that can reach him, and each change is sent whole", async () => {
  render(<RuleManagement {...page("?section=user")} />);
  await screen.findByText("Low Fuel");
  expect(screen.getByRole("heading", { name: "Total 2 Things" })).toBeTruthy();
  expect(switches()).toEqual([
    "Email for Low Fuel: true",
    "SMS for Low Fuel: false",
    "Whatsapp for Low Fuel: false",
    "Email for Low Oil: false",
    "Whatsapp for Low Oil: false",
    "Mobile for Low Oil: true",
  ]);

  fireEvent.click(screen.getByRole("switch", { name: "Whatsapp for Low Fuel" }));
  await waitFor(() => expect(sent).toHaveLength(1));
  const flags = { is_email: true, is_sms: false, is_whatsapp: true, is_mobile_app: false };
  const url = `${alerts}/users/1/things/7/alert-rules/edit`;
  expect(sent).toEqual([[url, { alert_rules: [{ id: 1, is_assigned: true, ...flags }] }]]);
  await waitFor(() => expect(switches()).toContain("Whatsapp for Low Fuel: true"));
});

test("the same channel is set for everybody at once", async () => {
  sent.length = 0;
  render(<RuleManagement {...page("?section=user")} />);
  fireEvent.click(await screen.findByText("Quick Options"));
  const choose = (channel: string, way: string) =>
    fireEvent.click(within(screen.getByRole("radiogroup", { name: channel })).getByText(way));
  choose("SMS Alerts for all Users", "Deactivate");
  choose("App alert for all users", "Activate");
  fireEvent.click(screen.getByText("Apply"));
  await waitFor(() => expect(sent).toHaveLength(1));
  const entry = { id: 1, is_assigned: true, is_sms: false, is_mobile_app: true };
  expect(sent).toEqual([[`${alerts}/users/all/things/all/alert-rules/edit`, { alert_rules: [entry] }]]);
});
