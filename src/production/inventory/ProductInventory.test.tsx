import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getProductionInventory, getProductionOptions } from "@/data/endpoints/production";
import { wholeInventory, wholeOptions } from "@/data/records/whole-production";
import { ProductInventory } from "./ProductInventory";

vi.mock("@/data/endpoints/production");

test("a status that was just chosen stays while somebody types on", async () => {
  vi.mocked(getProductionOptions).mockResolvedValue({ status: "success", ...wholeOptions({}) });
  vi.mocked(getProductionInventory).mockResolvedValue({ status: "success", ...wholeInventory({}) });
  // The page follows its address only later.
  const present = { search: "" };
  const go = (path: string) => void (present.search = /\?.*|$/.exec(path)![0]);
  const page = {
    client_id: 1,
    location: { pathname: "/hardware-production/production-inventory/products/", search: "" },
    history: { location: present, push: go, replace: go },
    match: { params: {} },
  } as unknown as PageProps;
  render(<ProductInventory {...page} />);
  fireEvent.mouseDown(await screen.findByRole("combobox", { name: "Status" }));
  fireEvent.click(screen.getByTitle("Inactive"));
  fireEvent.change(screen.getByPlaceholderText("Search"), { target: { value: "ab" } });
  expect(present.search).toBe("?filter=[0]&search=ab");
});
