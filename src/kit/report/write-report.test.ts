import { inflateSync } from "node:zlib";
import { memoize } from "es-toolkit";
import readXlsxFile from "read-excel-file/universal";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { phone } from "@/phone";
import * as blocks from "./blocks";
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
    },
  };
});

beforeAll(() => {
  vi.stubGlobal(
    "Worker",
    class {
      constructor(readonly url: URL) {}
      terminate() {}
    },
  );
});
afterAll(() => vi.unstubAllGlobals());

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
  [blocks.heading("Asset: DG 1"), blocks.table([{ title: "Fuel", dataIndex: "fuel" }], [{ fuel: 12.5 }])],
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
    for (const part of ["Asset: DG 1", "Fuel", "12.5"]) expect(text).toContain(part);
    expect(text).not.toMatch(/kelvra|tarnwell/i);
    expect(text.includes("Northlight")).toBe(format !== "csv");
  },
);

test("a report that can't be written, or that nobody waits for any more, leaves no file", async () => {
  const save = vi.spyOn(phone, "saveFile").mockClear();
  const left = { signal: AbortSignal.abort() };
  await expect(writeReport(description, "csv", {}, left)).rejects.toThrow("could not be written");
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
  expect(save).not.toHaveBeenCalled();
});
