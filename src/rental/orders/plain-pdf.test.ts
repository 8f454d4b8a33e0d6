import { range } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { newPdf, type Pdf } from "@/kit/files/pdf";
import { linesOf } from "@/kit/files/pdf-lines";
import { plainPdf } from "./plain-pdf";

vi.mock("@/kit/files/pdf", { spy: true });

test("an order's file has its names and its tables below each other, the last one whole on the next page", async () => {
  const sets = range(26).map((row) => [`Set ${row}`, row]);
  const title = `${"Northfield Hire and Sons ".repeat(4)}(+919123456780)`;
  await plainPdf({
    title,
    subtitle: "Order ID: A/1",
    tables: [
      { head: ["Start Date", "Total Bill (Rs)"], rows: [["01 Oct 2022", "900.00"]] },
      { title: "Things Summary", head: ["Thing", "Hours"], rows: sets },
      { title: "Items", head: ["Item", "Quantity", "Unit"], rows: [["Cable", 20, "m"]] },
    ],
  });
  expect(linesOf((await vi.mocked(newPdf).mock.results[0]!.value) as Pdf)).toEqual([
    [
      title,
      "Order ID: A/1",
      "Start Date | Total Bill (Rs)",
      "01 Oct 2022 | 900.00",
      "Things Summary",
      "Thing | Hours",
      ...sets.map((cells) => cells.join(" | ")),
    ],
    ["Items", "Item | Quantity | Unit", "Cable | 20 | m"],
  ]);
});
