import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getClientThingsList, getFuelOrderUrl } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { press, type } from "@/kit/fake-user";
import { phone } from "@/phone";
import { FuelOrderWidget } from "./FuelOrderWidget";

const thing: Thing = {
  id: 7,
  name: "Pump",
  category: 18,
  thing_details: { capacity: "400" },
  parameters: [{ key: "fuel", name: "Fuel", value: 30 }],
};
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(() => Promise.resolve({ status: "success", things: [thing] })),
  getFuelOrderUrl: vi.fn(() => Promise.resolve({ status: "success", url: "https://partner.example/order" })),
}));

const shown = {
  client_id: 5,
  application_id: 16,
  user_preferences: { timezone: "Asia/Calcutta" },
  checkCustomerTankora: true,
  vendor_id: 1100,
};

test.each([
  ["in India", shown, true],
  ["elsewhere", { ...shown, user_preferences: { timezone: "Asia/Dubai" } }, false],
  ["for somebody else's machines", { ...shown, checkCustomerTankora: false }, false],
  ["for customers of the vendor without delivery", { ...shown, vendor_id: 1140 }, false],
])("fuel ordered %s", (_name, page, isOffered) => {
  render(<FuelOrderWidget {...page} />);
  expect(screen.queryByText("Order fuel") !== null).toBe(isOffered);
});

test("an order page that comes after its user has gone back stays closed, and can be asked for again", async () => {
  render(<FuelOrderWidget {...shown} />);
  await act(async () => screen.getByText("Order fuel").click());
  await act(async () => {
    screen.getByRole("button", { name: "Order fuel" }).click();
    screen.getByLabelText("Back").click();
  });
  expect(screen.queryByTitle("Order Fuel From Tankora")).toBeNull();
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
  await act(async () => screen.getByText("Order fuel", { selector: "strong" }).click());
  await act(async () => screen.getByRole("button", { name: "Order fuel" }).click());
  expect(screen.getByTitle("Order Fuel From Tankora")).toBeTruthy();
});

test("only the order page itself closes its frame", async () => {
  render(<FuelOrderWidget {...shown} />);
  await act(async () => screen.getByText("Order fuel").click());
  await act(async () => screen.getByRole("button", { name: "Order fuel" }).click());
  const frame = screen.getByTitle<HTMLIFrameElement>("Order Fuel From Tankora");
  const tell = (type: string, source: Window | null, origin: string) =>
    act(
      async () => void window.dispatchEvent(new MessageEvent("message", { data: { type }, source, origin })),
    );

  await tell("close_tankora", window, "https://partner.example");
  await tell("close_tankora", frame.contentWindow, "https://elsewhere.example");
  await tell("paid", frame.contentWindow, "https://partner.example");
  expect(frame.getAttribute("src")).toBe("https://partner.example/order");
  await tell("close_tankora", frame.contentWindow, "https://partner.example");
  expect(frame.getAttribute("src")).toBeNull();
  // Behind it is the page, and not the choice of machines.
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
});

test("the chooser tells what is left in each tank, and asks for the order page of the chosen machine", async () => {
  const things = [{ ...thing, id: 6, name: "Mill", thing_details: { capacity: "100" } }, thing];
  vi.mocked(getClientThingsList)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValueOnce({ status: "success", things });
  render(<FuelOrderWidget {...shown} />);
  await act(async () => screen.getByText("Order fuel").click());
  expect([screen.getByRole("alert").textContent, screen.queryByText("No results!")]).toEqual([
    expect.stringContaining("Unable to load data!"),
    null,
  ]);
  await press("Try again");
  const machines = () => screen.queryAllByRole("listitem").map(({ textContent }) => textContent);
  expect(machines()).toEqual([
    "MillFUEL level: 30.00 L / 100.00 L (30.00 %)Order fuel",
    "PumpFUEL level: 120.00 L / 400.00 L (30.00 %)Order fuel",
  ]);
  expect(getClientThingsList).toHaveBeenLastCalledWith({ client_id: 5, application_id: 16 });
  type("Search Thing", "mi");
  expect(machines()).toEqual([expect.stringMatching(/^Mill/)]);
  type("Search Thing", "");
  await act(async () => screen.getByRole("switch").click());
  expect(machines()).toEqual([]);
  await act(async () => screen.getByRole("switch").click());
  vi.mocked(getFuelOrderUrl).mockResolvedValueOnce({
    status: "failure",
    message: "Nobody delivers today",
  } as never);
  await press("Order fuel");
  expect(await screen.findByText("Nobody delivers today")).toBeTruthy();
  // Until its page is there, nothing else can be ordered.
  let answer = (_reply: object) => {};
  vi.mocked(getFuelOrderUrl).mockReturnValueOnce(new Promise((resolve) => (answer = resolve as never)));
  await press("Order fuel");
  const orders = screen.getAllByText("Order fuel", { selector: "li *" });
  expect(orders.map((one) => one.closest("button")!.disabled)).toEqual([true, true]);
  await act(async () => answer({ status: "success", url: "https://partner.example/order" }));
  expect(getFuelOrderUrl).toHaveBeenLastCalledWith(7, { source: "webapp" });
  const frame = screen.getByTitle("Order Fuel From Tankora");
  expect(frame.getAttribute("src")).toBe("https://partner.example/order");
  // Who closes it is back on the page.
  await press("Close");
  expect([frame.getAttribute("src"), document.querySelector(".ant-drawer-open")]).toEqual([null, null]);
});

test.each([
  ["browser", "webapp"],
  ["android", "mobile_app"],
  ["ios", "mobile_app"],
])(
  "who comes by the partner's link (%s) orders for the machine that it names, without choosing",
  async (system, source) => {
    window.history.replaceState(null, "", "?thing_id=9");
    const { platform } = phone;
    Object.assign(phone, { platform: system });
    render(<FuelOrderWidget {...shown} />);
    await press("Order fuel");
    window.history.replaceState(null, "", "?");
    Object.assign(phone, { platform });
    expect(getFuelOrderUrl).toHaveBeenLastCalledWith(9, { source });
    expect(screen.getByTitle("Order Fuel From Tankora").getAttribute("src")).toBe(
      "https://partner.example/order",
    );
    expect(screen.queryByPlaceholderText("Search Thing")).toBeNull();
  },
);
