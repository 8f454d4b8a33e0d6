import { act, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getVendorRentalOrders } from "@/data/endpoints/rental";
import { getVendorThingsList } from "@/data/endpoints/things";
import { setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { press, textsOf } from "@/kit/fake-user";
import { RentalDashboard } from "./RentalDashboard";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/things");
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { config, series_data = [] } }: { graphData: GraphData }) => {
    const { categories: places = [] } = (config?.xAxis ?? {}) as { categories?: string[] };
    const drawn = (series_data as { name: string; data: (number | { name: string; y: number })[] }[]).map(
      ({ name, data }) =>
        ` [${name}: ${data.map((one, at) => (typeof one === "number" ? `${places[at]} ${one}` : `${one.name} ${one.y}`)).join(", ")}]`,
    );
    return <code>{drawn}</code>;
  },
}));

const texts = { zipparo_vendor_id: 2067, testdrive_vendor_id: [2149, 2325], inr: "₹", aed: "AED" };
const page = {
  application_id: 17,
  clubbed: true,
  enabled_features: ["ThingsRental:ThingsRental"],
  t: (key: keyof typeof texts) => texts[key],
} as unknown as PageProps;

async function sectionsFor(client_id: number) {
  const { container } = await act(async () => render(<RentalDashboard {...page} client_id={client_id} />));
  return [...container.querySelectorAll("section")].map(({ textContent }) => textContent);
}

test("a partner's money, orders and machines stand beside their names, and a test drive hub has no revenue", async () => {
  // Here the platform's months begin on the evening before.
  setUserZone("America/New_York");
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_currency: "AED" });
  const month = (name: string, bill: number, order_count: number) => ({
    month: Date.parse(`${name}T00:00Z`) / 1000,
    bill,
    order_count,
  });
  const summary = {
    total_bill_till_now: 1234.5,
    this_month_income: 300,
    last_month_income: 99.999,
    total_orders: 41,
    this_month_order: 7,
    last_month_order: 5,
  };
  const bill_trend = [month("2026-10-01", 99.999, 5), month("2026-11-01", 300, 7)];
  vi.mocked(getVendorRentalOrders).mockResolvedValue({
    status: "success",
    data: { orders: [], summary, bill_trend },
  });
  vi.mocked(getVendorThingsList).mockResolvedValue({
    status: "success",
    rental_breakup: { total: 20, on_rent: 11, available_for_rent: 6, unavailable_for_rent: 3 },
    things_breakup: { rental_things: { functional: 15, maintenance: 2, breakdown: 0, disposed: 4 } },
  } as never);
  const others = [
    "OrdersTotal Order41This month order7 Last month 5",
    "Things Availability Total Things20 Ongoing Orders11 Available6 Unavailable3 [Things: Ongoing Orders 11, Available 6, Unavailable 3]",
    "Functional Things On basis of Functionality Functional15 Maintenance2 Breakdown0 Disposed4 [Things: Functional 15, Maintenance 2]",
  ];
  expect(await sectionsFor(1100)).toEqual([
    "RevenueTotal Revenue till nowAED 1234.50This month revenueAED 300.00 Last month AED 100.00",
    ...others,
    "Revenue Trend [Bill Trend: Oct 2026 100, Nov 2026 300] [Order Trend: Oct 2026 5, Nov 2026 7]",
  ]);
  expect(vi.mocked(getVendorRentalOrders).mock.lastCall).toEqual([
    { vendor_id: 1100, application_id: 16 },
    { page_no: 1, results_per_page: 1 },
  ]);
  expect(vi.mocked(getVendorThingsList).mock.lastCall).toEqual([{ vendor_id: 1100, application_id: 17 }]);
  // In whose money it is.
  expect(vi.mocked(getCustomerInfo).mock.lastCall).toEqual([1100]);
  expect(await sectionsFor(2149)).toEqual(others);
});

test("a figure that the platform doesn't tell is NA, and not 0", async () => {
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_currency: "AED" });
  vi.mocked(getVendorRentalOrders).mockResolvedValue({ status: "success", data: { orders: [] } });
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success" } as never);
  expect(await sectionsFor(1100)).toEqual([
    "RevenueTotal Revenue till nowAED NAThis month revenueAED NA Last month AED NA",
    "OrdersTotal OrderNAThis month orderNA Last month NA",
    "Things Availability Total ThingsNA Ongoing OrdersNA AvailableNA UnavailableNA",
    "Functional Things On basis of Functionality FunctionalNA MaintenanceNA BreakdownNA DisposedNA",
    "Revenue Trend",
  ]);
});

test("the page that a partner begins with gets the address of its menu entry", async () => {
  const replace = vi.fn<(path: string) => void>();
  const location = { pathname: "/iot-platform" };
  const router = { location, history: { replace }, clubbed: false } as unknown as PageProps;
  await act(async () => render(<RentalDashboard {...page} {...router} client_id={1100} />));
  expect(replace.mock.calls).toEqual([["/iot-platform/order-dashboard"]]);
});

const ofOrders = ["Revenue", "Orders", "Revenue Trend"];
const ofThings = ["Things Availability", "Functional Things On basis of Functionality"];
test.each([
  ["its orders", getVendorRentalOrders, ofOrders, "Total ThingsNA Ongoing Orders"],
  // It is loaded with the orders, so that no amount shows in another one.
  ["the partner's currency", getCustomerInfo, ofOrders, "Total ThingsNA Ongoing Orders"],
  ["its machines", getVendorThingsList, ofThings, "Total Order41"],
])(
  "a dashboard without %s says so there, still tells the rest, and is whole after another try",
  async (_, endpoint, parts, rest) => {
    vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_currency: "AED" });
    const data = { orders: [], summary: { total_orders: 41 } };
    vi.mocked(getVendorRentalOrders).mockResolvedValue({ status: "success", data } as never);
    vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success" } as never);
    vi.mocked(endpoint as () => Promise<unknown>).mockResolvedValue({
      status: "failure",
      message: "Not now.",
    });
    const sections = await sectionsFor(1100);
    expect(sections).toHaveLength(5);
    expect(sections.filter((text) => text.includes("Not now."))).toEqual(
      parts.map((part) => `${part}Not now.Try again`),
    );
    expect(sections.join()).toContain(rest);
    const reply = { status: "success", client_currency: "AED", data };
    vi.mocked(endpoint as () => Promise<unknown>).mockResolvedValue(reply);
    await press("Try again");
    expect(textsOf("section").filter((text) => text.includes("Not now."))).toEqual([]);
    expect(textsOf("section")[1]).toBe("OrdersTotal Order41This month orderNA Last month NA");
  },
);
