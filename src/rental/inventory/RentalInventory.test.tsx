import { act, cleanup, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import {
  addInventoryItem,
  adjustInventoryStock,
  deleteInventoryItem,
  editInventoryItem,
  getInventoryChangeLogs,
  getInventoryList,
} from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { RENEWAL, setUserZone } from "@/data/time";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { column } from "../fake-list";
import { RentalInventory } from "./RentalInventory";

vi.mock("@/data/endpoints/inventory");

Element.prototype.scrollIntoView = () => {};

const page = {
  client_id: 1100,
  enabled_features: ["InventoryManagement:InventoryManagement"],
  user_preferences: { time_format: "12_hr" },
} as unknown as PageProps;

/** An entry of an item's menu. */
async function pick(item: string, action: string) {
  await press(`Actions for ${item}`);
  await press(action);
}

/** The inventory of this vendor, and of no other. */
const haveItems = (...data: InventoryItem[]) =>
  vi.mocked(getInventoryList).mockImplementation(async (customer_id) => ({
    status: "success",
    data: customer_id === page.client_id ? data : [],
  }));

/** What the platform has once something was changed. */
const changed = { id: 9, name: "Belt", unit: "kgs", stock_in_hand: 0, stock_on_rent: 4 };
function showsChange(told: string) {
  expect([column("Item Name"), textsOf(".ant-drawer-title")]).toEqual([["Belt"], []]);
  expect(textsOf(".ant-notification-notice-title").at(-1)).toBe(told);
}

beforeEach(async () => {
  vi.clearAllMocks();
  setUserZone("UTC");
  for (const endpoint of [addInventoryItem, adjustInventoryStock, deleteInventoryItem, editInventoryItem])
    vi.mocked(endpoint).mockImplementation(async () => {
      haveItems(changed);
      return { status: "success" };
    });
  haveItems(
    { id: 7, name: "Ramp", unit: "Count", stock_in_hand: 3, stock_on_rent: 2 },
    { id: 8, name: "Cable", unit: "m", stock_in_hand: 40 },
  );
  await act(async () => render(<RentalInventory {...page} />, { wrapper: MemoryRouter }));
});

test("the newest item comes first, with its stock at the hub and with customers, and a search narrows the list", async () => {
  const rows = [...document.querySelectorAll(".ant-table-row")];
  expect(rows.map((row) => textsOf("td", row).join("|"))).toEqual(["Cable|40|-|m|", "Ramp|3|2|Count|"]);
  type("Search by Item Name", "ram");
  expect(column("Item Name")).toEqual(["Ramp"]);
});

test("stock that orders take meanwhile is shown within minutes, and what is sought or typed stays", async () => {
  cleanup();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await act(async () => render(<RentalInventory {...page} />, { wrapper: MemoryRouter }));
  type("Search by Item Name", "ram");
  await pick("Ramp", "Adjust Stock");
  // Until the form has slid in.
  await act(() => vi.advanceTimersByTimeAsync(1000));
  type("Comment", "Broken");
  haveItems(
    { id: 7, name: "Ramp", unit: "Count", stock_in_hand: 0, stock_on_rent: 5 },
    { id: 8, name: "Cable", unit: "m", stock_in_hand: 40 },
  );
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(["Item Name", "Stock in Hand", "On Rent"].flatMap(column)).toEqual(["Ramp", "0", "5"]);
  expect(screen.getByLabelText("Comment")).toHaveProperty("value", "Broken");
});

test("an inventory that can't be loaded isn't an empty one, and comes with another try", async () => {
  cleanup();
  vi.mocked(getInventoryList).mockResolvedValueOnce({ status: "failure", message: "No items now" } as never);
  await act(async () => render(<RentalInventory {...page} />, { wrapper: MemoryRouter }));
  expect([...textsOf("[role=alert] p"), ...textsOf(".ant-table")]).toEqual(["No items now"]);
  await press("Try again");
  expect(column("Item Name")).toEqual(["Cable", "Ramp"]);
});

test("on a phone each item has its stocks beside its name and unit", async () => {
  cleanup();
  vi.stubGlobal("innerWidth", 390);
  await act(async () => render(<RentalInventory {...page} />, { wrapper: MemoryRouter }));
  expect(textsOf(".row-card")).toEqual([
    "Cable (m)Stock in hand: 40 | On Rent: -",
    "Ramp (Count)Stock in hand: 3 | On Rent: 2",
  ]);
  await press("Actions for Ramp");
  expect(textsOf(".ant-dropdown-menu-item")).toEqual([
    ...["Edit", "Adjust Stock", "View Adjustment logs", "Delete"],
  ]);
  cleanup();
  haveItems();
  await act(async () => render(<RentalInventory {...page} />, { wrapper: MemoryRouter }));
  screen.getByText("No items ! Please add an item");
  vi.unstubAllGlobals();
});

test.each([
  ["both its stocks, also when all of it is out", ["0", "4"], { stock_in_hand: 0, stock_on_rent: 4 }],
  ["nothing on rent unless that is entered", ["30", ""], { stock_in_hand: 30, stock_on_rent: 0 }],
])("a new item is sent with %s", async (_, [inHand, onRent], stocks) => {
  await press("Add New Item");
  await press("Add Item");
  expect(textsOf(".ant-notification-notice-title")).toContain("Fill all mandatory fields (*)");
  // One without a name would stand nameless in the list, and without its unit nobody could count it.
  type("Opening Stock *", inHand!);
  type("Item Name *", " Belt ");
  await press("Add Item");
  await choose("Unit *", "kgs");
  type("Item Name *", " ");
  await press("Add Item");
  type("Item Name *", " Belt ");
  // What there is of it has to be said, and in whole units.
  for (const amount of ["", "2.5"]) {
    type("Opening Stock *", amount);
    await press("Add Item");
  }
  type("Opening Stock *", inHand!);
  type("Stock on Rent", "1.5");
  await press("Add Item");
  expect(addInventoryItem).not.toHaveBeenCalled();
  type("Stock on Rent", onRent!);
  await press("Add Item");
  expect(vi.mocked(addInventoryItem).mock.lastCall).toEqual([1100, { name: "Belt", unit: "kgs", ...stocks }]);
  showsChange("Inventory item added successfully");
});

test("an item that gets another name and unit is sent without its stocks", async () => {
  await pick("Ramp", "Edit");
  const name = await screen.findByLabelText<HTMLInputElement>("Item Name *");
  expect([name.value, ...textsOf("[role=dialog] .ant-select-content")]).toEqual(["Ramp", "Count"]);
  expect(screen.queryByLabelText("Opening Stock *")).toBeNull();
  type("Item Name *", "Long ramp");
  await choose("Unit *", "m");
  await press("Update Item");
  expect(vi.mocked(editInventoryItem).mock.lastCall).toEqual([
    { customer_id: 1100, item_id: 7 },
    { name: "Long ramp", unit: "m" },
  ]);
  showsChange("Inventory item edited successfully");
});

test("another name leaves an item the unit that a colleague has corrected meanwhile", async () => {
  await pick("Ramp", "Edit");
  await screen.findByLabelText("Item Name *");
  type("Item Name *", "Long ramp");
  haveItems({ id: 7, name: "Ramp", unit: "m", stock_in_hand: 3, stock_on_rent: 2 });
  await press("Update Item");
  expect(vi.mocked(editInventoryItem).mock.lastCall).toEqual([
    { customer_id: 1100, item_id: 7 },
    { name: "Long ramp", unit: "m" },
  ]);
});

test("stock is adjusted with its reason, over what there is by then", async () => {
  haveItems(
    { id: 6, name: "Rope", unit: "m", stock_in_hand: 9 },
    { id: 7, name: "Ramp", unit: "Count", stock_in_hand: 5 },
  );
  await pick("Ramp", "Adjust Stock");
  const amount = await screen.findByLabelText<HTMLInputElement>("Adjust stock");
  expect([...textsOf(".ant-drawer-title, .inventory-stock"), amount.value]).toEqual([
    "Adjust Stock - Ramp",
    "Stock in hand: 5 Count",
    "0",
  ]);
  await press("Add one");
  expect(amount.value).toBe("1");
  await press("Subtract one");
  expect(amount.value).toBe("0");
  // More than there is can't go.
  type("Adjust stock", "-5");
  expect(screen.getByLabelText<HTMLButtonElement>("Subtract one").disabled).toBe(true);
  type("Adjust stock", "-6");
  await press("Adjust Item");
  expect(textsOf(".ant-notification-notice-title")).toContain("Enter valid adjustment value");
  // Stock is counted in whole units.
  type("Adjust stock", "-2.7");
  screen.getByText("Saved as -2");
  type("Comment", "Broken");
  await press("Adjust Item");
  expect(vi.mocked(adjustInventoryStock).mock.calls).toEqual([
    [
      { customer_id: 1100, item_id: 7 },
      { stock_adjusted: -2, comment: "Broken" },
    ],
  ]);
  showsChange("Inventory item adjusted successfully");
});

test("whoever takes stock away reads that an order has just taken most of it, and can't take more than is left", async () => {
  await pick("Ramp", "Adjust Stock");
  await screen.findByLabelText("Adjust stock");
  type("Comment", "Broken");
  type("Adjust stock", "-2");
  haveItems({ id: 7, name: "Ramp", unit: "Count", stock_in_hand: 1, stock_on_rent: 4 });
  await press("Adjust Item");
  const told = () => textsOf(".ant-notification-notice-title").at(-1);
  expect(told()).toMatch(/somebody else has changed this meanwhile\. Stock in hand: 1$/);
  expect(textsOf(".inventory-stock")).toEqual(["Stock in hand: 1 Count"]);
  await press("Adjust Item");
  expect(told()).toBe("Enter valid adjustment value");
  expect(adjustInventoryStock).not.toHaveBeenCalled();
  // What is left can go, for the reason that was typed first.
  await press("Add one");
  await press("Adjust Item");
  expect(vi.mocked(adjustInventoryStock).mock.calls).toEqual([
    [
      { customer_id: 1100, item_id: 7 },
      { stock_adjusted: -1, comment: "Broken" },
    ],
  ]);
});

test.each(["Edit", "Adjust Stock"])("%s of an item that a colleague has deleted says so", async (action) => {
  haveItems({ id: 8, name: "Cable", unit: "m", stock_in_hand: 40 });
  await pick("Ramp", action);
  await screen.findByText("This item could not be found.");
  expect(screen.queryByLabelText(/^(Item Name|Adjust stock)/)).toBeNull();
});

test("the log is that of one item, and the pressed one is deleted", async () => {
  const time = Date.parse("2026-03-05T14:30Z") / 1000;
  const data = [{ time, stock_before_adjust: 43, stock_after_adjust: 40 }];
  vi.mocked(getInventoryChangeLogs).mockResolvedValue({ status: "success", data, total_count: 1 });
  await pick("Cable", "View Adjustment logs");
  expect(textsOf(".inventory-log-day li")).toEqual([
    "02:30 PMItem adjusted to -03 | Stock in hand after adjustment : 40 m",
  ]);
  expect(vi.mocked(getInventoryChangeLogs).mock.lastCall).toEqual([
    1100,
    { page_no: 1, results_per_page: 10, item_ids: [8], order_by: "DESC" },
  ]);
  await press("Close");
  await pick("Cable", "Delete");
  expect(textsOf(".ant-modal-confirm-content")).toEqual([
    "Do you want to delete the item Cable from the inventory ?",
  ]);
  await press("Yes");
  expect(vi.mocked(deleteInventoryItem).mock.lastCall).toEqual([{ customer_id: 1100, item_id: 8 }]);
  showsChange("Cable: Inventory item deleted successfully !");
});

test.each([
  [
    "an adjustment",
    "Adjust Stock",
    adjustInventoryStock,
    { "Adjust stock": "-2", Comment: "Broken" },
    "Adjust Item",
  ],
  ["another name", "Edit", editInventoryItem, { "Item Name *": "Long ramp" }, "Update Item"],
  ["a deletion", "Delete", deleteInventoryItem, {}, "Yes"],
] as const)(
  "%s that is refused says why, and what was entered stays",
  async (what, action, endpoint, entries, button) => {
    vi.mocked(endpoint).mockResolvedValue({ status: "failure", message: `No to ${what}` } as never);
    await pick("Ramp", action);
    for (const [field, value] of Object.entries(entries)) {
      await screen.findByLabelText(field);
      type(field, value);
    }
    await press(button);
    expect(textsOf(".ant-notification-notice-title")).toContain(`No to ${what}`);
    for (const [field, value] of Object.entries(entries))
      expect(screen.getByLabelText<HTMLInputElement>(field).value).toBe(value);
    expect(["Item Name", "Stock in Hand"].flatMap(column)).toEqual(["Cable", "Ramp", "40", "3"]);
  },
);
