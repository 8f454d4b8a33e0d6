import { useEffect } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { delay } from "es-toolkit";
import { vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { textsOf } from "@/kit/fake-user";
import { PageAt } from "@/kit/PageAt";
import { CustomerManagement } from "./list/CustomerManagement";

/* The page of customers on a small platform, for the tests of this room. */

export const applications = [{ id: 16, name: "Machines" }];
export const mill = {
  id: 7,
  name: "Mill",
  vendor_id: 1,
  account_type: "production",
  customer_type: [5],
  applications: [16],
  user_count: 2,
  thing_count: 3,
  device_count: 4,
  territory_id: 3,
  sales_owner_users: [8],
};
export const north = { id: 57, name: "Northfield", vendor_id: 1, is_vendor: 1, account_type: "production" };

export const machines = {
  id: 16,
  name: "Machines",
  plans: [
    { plan_id: 2, plan_name: "Advance", plan_description: "For many" },
    { plan_id: 3, plan_name: "Premium", plan_description: "For all" },
  ],
};

/** Files are stored only after this. */
let storage: Promise<void>;

/** Where the page has been, below the application's root. */
let addresses: string[] = [];
let push: (path: string) => void;

/** As in the application, the list comes back as it was left. */
function Page({ history, ...page }: PageProps) {
  const { pathname, search } = page.location;
  useEffect(() => void addresses.push(pathname + search), [pathname, search]);
  useEffect(() => void (push = history.push));
  const returnTo = (path: string) =>
    history.returnTo(addresses.filter((left) => left.split("?")[0] === path).at(-1) ?? path);
  return <CustomerManagement {...page} history={{ ...history, returnTo }} />;
}
/** What the menu does, too. */
export const goTo = (path: string) => push(path);
export const address = () => addresses.at(-1)!.replace(/^\/[^/]+\/customer-management/, "");

/** The page at an address of its own. `changed` is what the platform answers once something was stored. */
export function open(
  client_id: number,
  path: string,
  answers: Record<string, object>,
  changed = {},
  more = {},
) {
  addresses = [];
  storage = Promise.resolve();
  const platform = fakeAnswers(answers);
  let asked: string[] = [];
  vi.stubGlobal("fetch", async (address: string, request: RequestInit = { method: "GET" }) => {
    // A file takes longer than the page to draw that it is on its way.
    if (request.body instanceof FormData)
      return Promise.all([storage, delay(20)]).then(() => new Response(null, { status: 204 }));
    if (/customers\/list|\.xlsx$/.test(address))
      asked.push(address.replace(/.*(?=\/c(lients|ustomer-add))/, ""));
    const answer = await platform.fetch(address, request);
    const { status } = (await answer.clone().json()) as { status: string };
    if (request.method !== "GET" && status === "success") Object.assign(answers, changed);
    return answer;
  });
  const isOwner = client_id === 1;
  const page = {
    client_id,
    client_name: "Kelvra",
    application_id: isOwner ? 12 : 17,
    logged_in_user_client_id: client_id,
    logged_in_user_role_type: 1,
    enabled_features: [],
    user_preferences: { timezone: "Asia/Dubai", currency: "aed", time_format: "12_hr" },
    getViewAccess: () => true,
    t: (key: string) => key,
    match: { params: {} },
    ...more,
  } as unknown as PageProps;
  const start = `/${isOwner ? "kelvra-x" : "iot-platform"}/customer-management${path}`;
  render(<PageAt Page={Page} start={start} {...page} />, { wrapper: MemoryRouter });
  return {
    ...platform,
    /** Which customers and sample files were asked for since the last time. */
    asked() {
      const taken = asked;
      asked = [];
      return taken;
    },
  };
}

/** Who is in the list. */
export const names = () => textsOf(".ant-table-row strong");
export const problems = () => textsOf("[role=alert] p");

/** Chooses a file at the button of this name. */
export async function attach(button: string, type: string, start: readonly number[]) {
  const choice = await screen.findByLabelText(button);
  const files = [new File([new Uint8Array(start)], "a.file", { type })];
  fireEvent.change(choice.parentElement!.querySelector("input")!, { target: { files } });
}
/** Files stay on their way until what it gives is called. */
export function holdFiles() {
  let store = () => {};
  storage = new Promise((resolve) => (store = resolve));
  return () => store();
}
export const png = ["image/png", [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]] as const;
