import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter, useLocation, useNavigate } from "react-router";
import { afterEach, beforeEach, expect, vi } from "vitest";
import { type PageProps, RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import { setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { press, textsOf } from "@/kit/fake-user";
import type { MapViewProps } from "@/kit/maps/MapView";
import type { View } from "@/kit/maps/view";
import { pressAdd } from "../fake-list";
import { OrdersList } from "./OrdersList";
// Here already, so that no test waits for them.
import "./details/RentalOrderDetails";
import "./forms/OrderFormDrawer";
import "./forms/TestDriveOrderForm";
import "./steps/OrderAssetAssign";
import "./steps/OrderDocumentsApproval";

/** For tests: a vendor's orders, from the page's address to what the platform gets. It is imported before all others. */

vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => (
    <output>{JSON.stringify(graphData.series_data?.map((one) => (one as { data: unknown }).data))}</output>
  ),
}));
vi.mock("@/kit/maps/MapView", () => ({
  MapView: ({ center, pins = [], path }: MapViewProps & View) => (
    <address>
      {[center.lat, ...pins.map(({ lat, hoverText }) => `${hoverText} ${lat}`), path?.points.length].join()}
    </address>
  ),
}));
vi.mock("@/kit/maps/places", async (original) => ({
  ...(await original<object>()),
  shortAddressOf: async ({ lat }: { lat: number }) => `Street ${lat}, Pune`,
}));

Element.prototype.scrollIntoView = () => {};

const texts = { zipparo_vendor_id: 2067, testdrive_vendor_id: [2149, 2325], inr: "₹", aed: "AED" };
export const STORE = 2067;
export const DRIVES = 2149;
export const DRIVES_WITH_APPROVAL = 2325;
export const DAYS = 1100;
export const ORDERS = "/iot-platform/rental-orders";

export const at = (time: string) => Date.parse(`2026-${time}+05:30`) / 1000;

export let socket: FakeSocket;
let user: Partial<PageProps>;
/** Instead of an administrator. */
export const signIn = (as: Partial<PageProps>) => void (user = { ...user, ...as });

beforeEach(() => {
  socket = new FakeSocket();
  user = { user_id: 70, logged_in_user_role_type: RoleType.administrator };
  setUserZone("Asia/Kolkata");
  vi.setSystemTime(at("11-17T10:00") * 1000);
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const summary = {
  total_orders: 60,
  approval_pending: 0,
  customer_approved: 0,
  upcoming: 3,
  delayed: 0,
  ongoing: 4,
  completed: 53,
  this_month_order: 6,
  last_month_order: 8,
  total_bill_till_now: 5000,
  this_month_income: 700,
};

/** A vendor's page, and a platform that keeps one order. */
export async function open(
  vendor_id: number,
  path: string,
  order: RentalOrder,
  answers: Record<string, object> = {},
) {
  let stored = order;
  const changes: Record<string, Partial<RentalOrder>> = {};
  const asked: string[] = [];
  let losesAnswers = false;
  const platform = fakeAnswers({
    ...answers,
    // Another vendor has none of them.
    [`/vendors/${vendor_id}/applications/16/rental-orders/list`]: {
      get data() {
        return { orders: [stored], total_order_count: 60, summary };
      },
    },
  });
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (address.includes("rental-orders/list")) asked.push(address.split("?")[1]!);
    // Whoever asks for one order alone finds it on the first page, and on no other.
    if (/page_no=(?!1&).*&order_id=/.test(address))
      return Response.json({ status: "success", data: { orders: [], total_order_count: 1 } });
    const change = Object.entries(changes).find(([end]) => address.endsWith(end))?.[1];
    stored = { ...stored, ...change };
    const answer = await platform.fetch(address, request);
    if (losesAnswers && /\/(add|edit)$/.test(address)) throw new TypeError("The network is gone");
    return answer;
  });
  function Page() {
    const { pathname, search } = useLocation();
    const go = useNavigate();
    const [order_id, step] = pathname.split("/").slice(3);
    const page = {
      client_id: vendor_id,
      application_id: 17,
      app_name: "iot-platform",
      t: (key: keyof typeof texts) => texts[key],
      user_preferences: {},
      ...user,
      location: { pathname, search },
      history: { location: { search }, push: go, replace: go, returnTo: go },
      match: {
        path: step ? `/rental-orders/:order_id/${step}` : "/rental-orders",
        url: pathname,
        params: { order_id },
      },
    } as unknown as PageProps;
    return <OrdersList {...page} />;
  }
  await act(async () =>
    render(
      <MemoryRouter initialEntries={[path]}>
        <Page />
      </MemoryRouter>,
    ),
  );
  return {
    taken: platform.taken,
    /** Each question for the list. */
    asked,
    /** What a request makes of the order, by how it ends. */
    after: (end: string, change: Partial<RentalOrder>) => void (changes[end] = change),
    /** From now on an order that is added or edited reaches the platform, and the answer doesn't come back. */
    loseAnswers: () => void (losesAnswers = true),
    /** A colleague changes the order. */
    byOthers: (change: Partial<RentalOrder>) => void (stored = { ...stored, ...change }),
  };
}

/** Waits for it. To look for a text or a label meanwhile takes long. */
export const shows = (selector: string) =>
  waitFor(() => expect(document.querySelector(selector), `${selector} should show`).toBeTruthy());

/** Whose order is open, and how it is. */
export const openOrder = () =>
  ["h1", ".state-tag"].map((part) => textsOf(`#order_details header ${part}`)[0]?.trim()).join(": ");

/** What the page tells under this name. */
export const figure = (name: string) =>
  [...document.querySelectorAll("dt")]
    .filter(({ textContent }) => textContent.trim() === name)
    .at(-1)
    ?.nextElementSibling?.textContent.trim();

/** With the button below it. */
export const closeDialog = () => act(async () => void fireEvent.click(screen.getByText("Close")));

/** The notes of a test drive, in its form or their own dialog. */
export const notes = () => textsOf("li", [...document.querySelectorAll("[role=dialog]")].at(-1));

export const notices = () => textsOf(".ant-notification-notice-title");

/** What a menu names and doesn't do now. */
export const barred = () => textsOf(".ant-dropdown-menu-item-disabled");

/** Until the form has all that it offers, too. */
export async function formOpens() {
  await shows(".order-fields");
  await waitFor(() => expect(document.querySelector(".ant-select-loading")).toBeNull());
}

/** Opens the form for a new one from the list. */
export async function addOrder() {
  await pressAdd();
  await formOpens();
}

/** Presses what sends the open form, whatever it is called. */
export const save = () =>
  press([...document.querySelectorAll("[role=dialog] .ant-btn-primary")].at(-1)!.getAttribute("aria-label")!);

export const isFormOpen = () => document.querySelector("[role=dialog] .order-fields") !== null;

/** What is chosen and entered in the open form. */
export function entered() {
  const form = document.querySelector("[role=dialog]")!;
  const fields = form.querySelectorAll<HTMLInputElement>(
    "input:not([type=radio], [type=checkbox]), textarea",
  );
  return [...textsOf(".ant-select-content", form), ...[...fields].map(({ value }) => value)].filter(Boolean);
}

/** What the open form shows and doesn't let anybody change. */
export const fixed = () =>
  [...document.querySelectorAll<HTMLInputElement>("[role=dialog] input:disabled")].map(
    ({ labels }) => labels?.[0]?.textContent,
  );

/** Opens a picker of days or hours, and takes them. */
export async function pick(field: string, ...cells: string[]) {
  const openPicker = () => {
    fireEvent.mouseDown(screen.getByLabelText(field));
    fireEvent.click(screen.getByLabelText(field));
  };
  await act(async () => openPicker());
  for (const cell of cells) {
    const one = await waitFor(() => {
      const shown = [...document.querySelectorAll(`.ant-picker-dropdown :is([title="${cell}"], li, button)`)];
      const named = shown.filter((at) => at.getAttribute("title") === cell || at.textContent === cell);
      // On a busy machine the picker before may still be closing, and takes this one along.
      if (named.length === 0) openPicker();
      expect(named).not.toEqual([]);
      return named.at(-1)!;
    });
    await act(
      async () => void fireEvent.click(one.querySelector(".ant-picker-time-panel-cell-inner") ?? one),
    );
  }
}

/** Whether an open calendar offers a day. */
export const isOffered = (day: string) =>
  !/disabled/.test(document.querySelector(`.ant-picker-cell[title="${day}"]`)!.className);

export const pricesWith = (agreed: { fixed?: number }) => ({
  one_time: 0,
  fixed: 0,
  variable: { consumption_limit: 0, consumption_price: 0, extra_consumption_rate: 0 },
  ...agreed,
});

export const partner = { "1100/details": { client_time_zone: "Asia/Kolkata", client_currency: "INR" } };
export const partnerAbroad = { "1100/details": { client_time_zone: "Asia/Kolkata", client_currency: "AED" } };

/** A test drive. */
export const booked: RentalOrder = {
  order_id: 6,
  custom_order_id: "ENQ-6",
  customer_id: 30,
  customer_name: "Ira",
  purpose: "test_drive",
  rent_status: "upcoming",
};

export const picture = { front: "/front.png", back: "/back.png" };
export const ridersOf = (verified?: 1 | 2, more = {}) => {
  const document = { ...picture, verified };
  return { user_list: [{ id: 8, documents: { aadhar: document, driving_licence: document, ...more } }] };
};
export const ride: RentalOrder = {
  order_id: 4,
  custom_order_id: "ZR-4",
  customer_id: 30,
  customer_name: "Leela",
  rent_status: "upcoming",
  order_type: "closed",
  billing_cycle: "one_time",
  start_date: at("11-18T10:00"),
  end_date: at("11-18T14:00"),
  assets: [{ group_id: 21, group_name: "Zip City" }],
  ...ridersOf(),
};

/** A test drive that is over, with a car that has a device. */
export const driven: RentalOrder = {
  ...booked,
  rent_status: "completed",
  start_date: at("11-16T10:00"),
  end_date: at("11-16T12:00"),
  order_data: { thing_wise_breakup: [{ thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 }] },
};

export const cycle = { cycle_start: at("11-02T00:00"), cycle_end: at("11-09T00:00") - 1 };
export const partOf = (thing_id: number, hours: number) => ({
  thing_id,
  thing_name: `Genset ${thing_id}`,
  is_iot_enabled: 1,
  total_consumption: hours * 3600,
  total_fuel_consumption: 4 * hours,
  thing_billing_cycle_wise_breakup: [
    { ...cycle, total_consumption: hours * 3600, fixed_bill: 500, total_bill: 100 * hours },
  ],
});
export const rental: RentalOrder = {
  order_id: 5,
  custom_order_id: "NPR/5",
  customer_id: 30,
  customer_name: "Mill",
  category_id: 18,
  rent_status: "ongoing",
  order_type: "closed",
  billing_cycle: "weekly",
  billing_structure: { fixed: 1000 },
  start_date: at("11-02T00:00"),
  end_date: at("11-30T00:00") - 1,
  things: [{ id: 7 }, { id: 9 }],
  inventory_items: [{ id: 1, name: "Cable", quantity: 20, unit: "m" }],
  order_data: {
    summary: { total_consumption: 36_000, total_fuel_consumption: 40, total_bill: 1000 },
    billing_cycle_wise_breakup: [{ ...cycle, fixed_bill: 1000, total_bill: 1000 }],
    thing_wise_breakup: [partOf(7, 4), partOf(9, 6)],
  },
};
