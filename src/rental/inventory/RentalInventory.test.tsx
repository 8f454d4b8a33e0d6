import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import {
  addInventoryItem,
  adjustInventoryStock,
  deleteInventoryItem,
  editInventoryItem,
  getInventoryChangeLogs,
  getInventoryList,
} from "@/data/endpoints/inventory";
import { setUserZone } from "@/data/time";
import { RentalInventory } from "./RentalInventory";

vi.mock("@/data/endpoints/inventory");

const page = {
  client_id: 1100,
  enabled_features: ["InventoryManagement:InventoryManagement"],
  user_preferences: {},
} as unknown as PageProps;

// What closes leaves only with its animation, which never ends here.
const last = <One,>(found: One[]) => found.at(-1)!;
const press = async (name: string) => {
  const button = last(await screen.findAllByRole("button", { name, hidden: true }));
  await act(async () => fireEvent.click(button));
};
const type = async (label: string, value: string) => {
  const field = last(await screen.findAllByLabelText(label));
  await act(async () => void fireEvent.change(field, { target: { value } }));
};
const choose = async (item: string, action: string) => {
  await press(`Actions for ${item}`);
  const entry = last(await screen.findAllByRole("menuitem", { name: action, hidden: true }));
  await act(async () => fireEvent.click(entry));
};

beforeEach(async () => {
  setUserZone("UTC");
  for (const endpoint of [addInventoryItem, adjustInventoryStock, deleteInventoryItem, editInventoryItem])
    vi.mocked(endpoint).mockResolvedValue({ status: "success" });
  vi.mocked(getInventoryList).mockResolvedValue({
    status: "success",
    data: [
      { id: 7, name: "Ramp", unit: "Count", stock_in_hand: 3, stock_on_rent: 2 },
      { id: 8, name: "Cable", unit: "m", stock_in_hand: 40 },
    ],
  });
  await act(async () => render(<RentalInventory {...page} />, { wrapper: MemoryRouter }));
});

test("the newest item comes first, with its stock at the hub and with customers, and a search narrows the list", async () => {
  const rows = () =>
    screen
      .getAllByRole("row")
      .map((row) => [...row.querySelectorAll("td")].map((cell) => cell.textContent).join("|"));
  expect(rows().filter(Boolean)).toEqual(["Cable|40|-|m|", "Ramp|3|2|Count|"]);
  await type("Search by Item Name", "ram");
  expect(rows().filter(Boolean)).toEqual(["Ramp|3|2|Count|"]);
});

test("a new item is sent with both its stocks", async () => {
  await press("Add New Item");
  await type("Item Name *", " Belt ");
  fireEvent.mouseDown(screen.getByLabelText("Unit *"));
  await act(async () => fireEvent.click(screen.getByTitle("kgs")));
  await type("Opening Stock *", "30");
  await type("Stock on Rent", "4");
  await press("Add Item");
  expect(vi.mocked(addInventoryItem).mock.lastCall).toEqual([
    1100,
    { name: "Belt", unit: "kgs", stock_in_hand: 30, stock_on_rent: 4 },
  ]);
});

test("an item that is renamed is sent without its stocks", async () => {
  await choose("Ramp", "Edit");
  await type("Item Name *", "Long ramp");
  await press("Update Item");
  expect(vi.mocked(editInventoryItem).mock.lastCall).toEqual([
    { customer_id: 1100, item_id: 7 },
    { name: "Long ramp", unit: "Count" },
  ]);
});

test("stock is adjusted with its reason", async () => {
  await choose("Ramp", "Adjust Stock");
  await type("Adjust stock", "-2");
  await type("Comment", "Broken");
  await press("Adjust Item");
  expect(vi.mocked(adjustInventoryStock).mock.lastCall).toEqual([
    { customer_id: 1100, item_id: 7 },
    { stock_adjusted: -2, comment: "Broken" },
  ]);
});

test("the log is that of one item, and the pressed one is deleted", async () => {
  vi.mocked(getInventoryChangeLogs).mockResolvedValue({ status: "success", data: [], total_count: 0 });
  await choose("Cable", "View Adjustment logs");
  expect(vi.mocked(getInventoryChangeLogs).mock.lastCall).toEqual([
    1100,
    { page_no: 1, results_per_page: 10, item_ids: [8], order_by: "DESC" },
  ]);
  await choose("Cable", "Delete");
  await press("Yes");
  expect(vi.mocked(deleteInventoryItem).mock.lastCall).toEqual([{ customer_id: 1100, item_id: 8 }]);
});
