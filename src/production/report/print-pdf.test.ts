import { range } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { newPdf, type Pdf } from "@/kit/files/pdf";
import { linesOf } from "@/kit/files/pdf-lines";
import type { QualityTestReport } from "./content";
import { printPdf } from "./print-pdf";

vi.mock("@/kit/files/pdf", { spy: true });

test("a quality report has its facts, its tests side by side and who answers for them, also over two pages", async () => {
  const tests = range(57).map((place): [string, string] => [`Test ${place}`, "Pass"]);
  const logo = { address: "", width: 50, height: 25, fromRight: 60 };
  const report: QualityTestReport = {
    fileName: "QR.pdf",
    line: { issuer: "The Works", address: "18 Foundry Road", email: "quality@works.example", logo },
    report_number: "1-77",
    date: "05 Mar 2026",
    productFacts: [
      ["Product", "Gateway"],
      ["QR code", "QR"],
    ],
    tests: [tests.slice(0, 29), tests.slice(29)],
    authentication: [
      ["Tested By", "Ada"],
      ["Result", "Pass"],
    ],
  };
  await printPdf(report);
  const sideBySide = (from: number, upto: number) => [
    "Test | Result | Test | Result",
    ...range(from, upto).map((place) => `Test ${place} | Pass | Test ${place + 29} | Pass`),
  ];
  const printed = async (document: number) =>
    linesOf((await vi.mocked(newPdf).mock.results[document]!.value) as Pdf);
  expect(await printed(0)).toEqual([
    [
      "Quality Test Report",
      "Report Number: 1-77 | Date: 05 Mar 2026",
      "Product Details",
      "Product | Gateway",
      "QR code | QR",
      ...sideBySide(0, 24),
    ],
    [
      ...sideBySide(24, 28),
      "Test 28 | Pass",
      "Authentication",
      "Tested By | Ada",
      "Result | Pass",
      "Issued By:",
      "The Works",
      "18 Foundry Road",
      "Email: quality@works.example",
    ],
  ]);
  // On one page each part stands below the one before.
  await printPdf({ ...report, tests: [tests.slice(0, 3), tests.slice(3, 4)] });
  expect((await printed(1))[0]!.slice(5, 12)).toEqual([
    "Test | Result | Test | Result",
    "Test 0 | Pass | Test 3 | Pass",
    "Test 1 | Pass",
    "Test 2 | Pass",
    "Authentication",
    "Tested By | Ada",
    "Result | Pass",
  ]);
  // Who answers for it goes on another page whole, where the first one has no room left.
  await printPdf({ ...report, tests: [tests.slice(0, 20), []] });
  expect((await printed(2)).slice(1)).toEqual([
    ["Issued By:", "The Works", "18 Foundry Road", "Email: quality@works.example"],
  ]);
});
