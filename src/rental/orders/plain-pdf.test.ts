import { range } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { EM } from "@/kit/files/drawn-words";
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

test("names in a customer's own script are written wherever they stand", async () => {
  const { newPdf: begin } = await vi.importActual<typeof import("@/kit/files/pdf")>("@/kit/files/pdf");
  const drawn = { advance: EM, before: 0, below: 0, width: 8, height: 1, ink: new Uint8Array([255]) };
  vi.mocked(newPdf).mockImplementationOnce((options, text) =>
    begin(
      options,
      text,
      new Map([...text.matchAll(/[\u0900-\u097F]/g)].map(([letter]) => [letter, { ...drawn }])),
    ),
  );
  await plainPdf({
    title: "Mill",
    subtitle: "ख",
    tables: [{ title: "ग", head: ["घ"], rows: [["च"], ["DG 7"]] }],
  });
  const { internal } = (await vi.mocked(newPdf).mock.results.at(-1)!.value) as Pdf;
  const written = [...String(internal.pages[1]).matchAll(/\/(\w+) Do/g)].map(([, word]) => word);
  // Each is drawn as a picture, bold in the head of a table.
  expect(written).toEqual(["Word0", "Word1", "Bold2", "Word3"]);
});
