import { inflateSync } from "node:zlib";
import { act, render, screen } from "@testing-library/react";
import { memoize } from "es-toolkit";
import readXlsxFile from "read-excel-file/universal";
import { createElement } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { showToastsWith } from "@/data/toast";
import { press } from "@/kit/fake-user";
import { phone } from "@/phone";
import * as blocks from "./blocks";
import { ReportController } from "./ReportController";
import { type ReportFormat, writeReport } from "./write-report";

// A worker's job is done here.
const jobs = vi.hoisted(() => [] as unknown[]);
vi.mock("@/data/backyard/answer-with", () => ({ answerWith: (job: unknown) => jobs.push(job) }));
vi.mock("@/data/backyard/Backyard", () => {
  const jobOf = memoize(async (path: string) => {
    await import(/* @vite-ignore */ path);
    return jobs.at(-1) as (input: unknown) => unknown;
  });
  return {
    Backyard: class {
      readonly answer: Promise<unknown>;
      constructor({ url }: { url: URL }, input: unknown) {
        this.answer = jobOf(url.pathname).then((job) => job(structuredClone(input)));
      }
      terminate() {}
    },
  };
});

beforeEach(() => {
  vi.stubGlobal(
    "Worker",
    class {
      constructor(readonly url: URL) {}
      terminate() {}
    },
  );
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const textOf: Record<ReportFormat, (file: Blob) => Promise<string>> = {
  csv: (file) => file.text(),
  xlsx: async (file) => JSON.stringify(await readXlsxFile(file)),
  async pdf(file) {
    const bytes = Buffer.from(await file.arrayBuffer());
    const start = bytes.indexOf("stream\n") + "stream\n".length;
    return String(inflateSync(bytes.subarray(start, bytes.indexOf("\nendstream"))));
  },
};

const description = blocks.describe(
  [
    blocks.heading("Asset: DG 1"),
    blocks.table([{ title: "Fuel", dataIndex: "fuel" }], [{ fuel: 12.5 }]),
    blocks.summaryTable([{ name: "Load", value: "40 kW" }]),
  ],
  "Runs 1/2",
);

test.each(["csv", "xlsx", "pdf"] as const)(
  "of a partner under its own name, a %s file holds the report, and no other name",
  async (format) => {
    const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
    const look = { is_white_label: true, vendor_name: "Northlight" };
    const name = await writeReport(description, format, look);
    const [saved, file] = save.mock.lastCall!;
    expect([name, saved]).toEqual([`Runs 1_2.${format}`, `Runs 1_2.${format}`]);
    const text = await textOf[format](file);
    expect(text).toMatch(/Asset: DG 1[^]*Fuel[^]*12\.5[^]*Parameters[^]*Value[^]*Load[^]*40 kW/);
    expect(text).not.toMatch(/kelvra|tarnwell/i);
    expect(text.includes("Northlight")).toBe(format !== "csv");
  },
);

test("a spreadsheet's sheet has the platform's name where the partner doesn't appear under its own", async () => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
  await writeReport(description, "xlsx", { vendor_name: "Northlight" });
  const sheets = await readXlsxFile(save.mock.lastCall![1]);
  expect(sheets.map(({ sheet }) => sheet)).toEqual(["Kelvra Report"]);
});

test("in the printed look a PDF names the customer whose machines it tells of", async () => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
  const printed = { clientName: "Millbrook Mill" };
  // Its name may be a customer's, with signs that mean something in addresses.
  const name = await writeReport({ ...description, file_name: "Mill&Sons, March" }, "pdf", { printed });
  expect(name).toBe("Mill_Sons, March.pdf");
  expect(await textOf.pdf(save.mock.lastCall![1])).toMatch(/Millbrook Mill[^]*Asset: DG 1/);
});

test("a report on the screen is saved under its name, at its customer's times, and in a partner's name alone", async () => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
  const runs = blocks.table([{ title: "Since", dataIndex: "since" }], [{ since: 1_709_267_400_000 }], {
    formats: { since: "datetime::DD MMM, HH:mm" },
  });
  let [isReady, progress] = [false, 0];
  const props = {
    ...blocks.describe([runs], "March"),
    zone: "Africa/Nairobi",
    is_white_label: true,
    vendor_name: "Northlight",
    showExportOptions: { csv: true, xlsx: true, pdf: true },
    onExportReady: () => (isReady = document.querySelector(".klvr-table-list") !== null),
    progressUpdate: (percent: number) => (progress = percent),
  };
  await act(async () => render(createElement(ReportController, props)));
  await screen.findByText("01 Mar, 07:30");
  expect(isReady).toBe(true);
  for (const format of ["csv", "xlsx", "pdf"] as const) {
    progress = 0;
    await press(`Export ${format.toUpperCase()}`);
    await vi.waitFor(() => expect(save.mock.lastCall?.[0]).toBe(`March.${format}`));
    const text = await textOf[format](save.mock.lastCall![1]);
    expect(text).toContain("01 Mar, 07:30");
    expect(text).not.toMatch(/kelvra|tarnwell/i);
    // Nothing tells how far a PDF is.
    await vi.waitFor(() => expect(progress).toBe(format === "pdf" ? 0 : 100));
  }
  const toast = vi.fn();
  showToastsWith(toast);
  save.mockRejectedValue(new Error("The phone has no room left."));
  await press("Export XLSX");
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([["error", "The phone has no room left."]]));
});

test.each([
  ["the platform's", { vendor_name: "Northlight" }, "Tarnwell Pvt. Ltd."],
  ["a partner's own", { vendor_name: "Northlight", is_white_label: true }, "Northlight"],
  ["the air-quality brand's", { vendor_name: "Northlight", isPellmora: true }, "Northlight"],
])("a PDF from the screen has %s name at its head and at its foot, and no other", async (_, look, name) => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
  await act(async () =>
    render(createElement(ReportController, { ...description, ...look, showExportOptions: { pdf: true } })),
  );
  await press("Export PDF");
  await vi.waitFor(() => expect(save).toHaveBeenCalled());
  const file = save.mock.lastCall![1];
  const text = await textOf.pdf(file);
  expect(text.match(/Tarnwell Pvt\. Ltd\.|Northlight/g)).toEqual([name, name]);
  // Few parameters stand on an upright page.
  expect(await file.text()).toMatch(/MediaBox \[0 0 595\.\d+ 841\.\d+\]/);
});

test("a report that can't be written, or that nobody waits for any more, leaves no file", async () => {
  const save = vi.spyOn(phone, "saveFile");
  const left = { signal: AbortSignal.abort() };
  await expect(writeReport(description, "csv", {}, left)).rejects.toThrow("could not be written");
  const leaving = new AbortController();
  const watcher = { signal: leaving.signal, onProgress: () => leaving.abort() };
  await expect(writeReport(description, "csv", {}, watcher)).rejects.toThrow("could not be written");
  const report = vi.fn();
  vi.stubGlobal("reportError", report);
  vi.stubGlobal(
    "Worker",
    class {
      terminate() {}
    },
  );
  await expect(writeReport(description, "csv")).rejects.toThrow("The report could not be written.");
  expect(report).toHaveBeenCalledOnce();
  // Its code can't be loaded: nobody waits for ever.
  vi.stubGlobal(
    "Worker",
    class {
      terminate() {}
      set onerror(tell: () => void) {
        tell();
      }
    },
  );
  await expect(writeReport(description, "csv")).rejects.toThrow("The report could not be written.");
  expect(report.mock.lastCall).toEqual([new Error("The worker could not be started.")]);
  expect(save).not.toHaveBeenCalled();
});
