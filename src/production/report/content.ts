import { listOf } from "@/data/lenient";
import { type QcModule, type QcTestLog, QcTestStatus } from "@/data/records";
import { settings } from "@/data/settings";
import { formatTime } from "@/data/time";
import { ProductTypeId } from "../items/kinds";
import { type InventoryRow, productionTime } from "../items/rows";
import { hasPassed, isJudged } from "../qc/plan";

const productLines = {
  pell: {
    issuer: "Pellmora Pvt. Ltd.",
    address: settings.PELL_ISSUER_ADDRESS,
    email: settings.PELL_ISSUER_EMAIL,
    logo: { address: settings.PELL_REPORT_LOGO, width: 25, height: 25, fromRight: 40 },
  },
  trade: {
    issuer: "Tarnwell Private Limited",
    address: settings.TRADE_ISSUER_ADDRESS,
    email: settings.TRADE_ISSUER_EMAIL,
    logo: { address: settings.TRADE_REPORT_LOGO, width: 50, height: 25, fromRight: 60 },
  },
};

type Rows = [name: string, value: string][];

export interface QualityTestReport {
  fileName: string;
  line: (typeof productLines)["trade"];
  report_number: string;
  date: string;
  productFacts: Rows;
  /** They stand side by side. */
  tests: [left: Rows, right: Rows];
  authentication: Rows;
}

const fixedTests = ["Data Transmission", "Visual QC", "Long Term Testing"];

const verdicts: Record<number, string | undefined> = {
  [QcTestStatus.passed]: "Pass",
  [QcTestStatus.failed]: "Fail",
};

/** What a log says of a module, if it was tested at all. */
function resultIn(log: QcTestLog | undefined, { key }: QcModule): "Pass" | "Fail" | undefined {
  const results = Object.values(log?.values?.test_results?.[key] ?? {}).filter(isJudged);
  if (results.length === 0) return undefined;
  return results.every(hasPassed) ? "Pass" : "Fail";
}

/** A part of the product: what it is tested for, and its own last test. */
export interface TestedPart {
  modules: QcModule[];
  log?: QcTestLog;
}

/** `log` is the product's last. A test without a result of its own has none, whatever the verdict is. */
export function reportOf(
  row: InventoryRow,
  parts: readonly TestedPart[],
  log: QcTestLog | undefined,
  at: number,
): QualityTestReport {
  const { test_status, tested_by, tested_at } = log?.values ?? {};
  const overall = verdicts[Number(test_status)] ?? "-";
  const planned = new Set(parts.flatMap(({ modules }) => modules.map(({ key }) => key)));
  const tests = [
    ...parts.flatMap((part) =>
      part.modules.map((module) => [module.name, resultIn(log, module) ?? resultIn(part.log, module) ?? "-"]),
    ),
    // Whatever failed is named, also where no part is tested for it.
    ...listOf(log?.definition?.modules)
      .filter((module) => !planned.has(module.key) && resultIn(log, module) === "Fail")
      .map(({ name }) => [name, "Fail"]),
    ...fixedTests.map((name) => [name, "-"]),
  ] as Rows;
  const half = Math.ceil(tests.length / 2);
  const { type_id } = row.all_data;
  return {
    fileName: `${row.sl_no}_${formatTime(at, "DD-MMM-YYYY")}_test_report.pdf`,
    line: productLines[type_id === ProductTypeId.care || type_id === ProductTypeId.infra ? "pell" : "trade"],
    report_number: tested_by ? `${row.id}-${tested_at ?? ""}` : "",
    date: formatTime(at, "DD MMM YYYY"),
    productFacts: [
      ["Product", row.name || "-"],
      ["Model", row.model || "-"],
      ["QR code", row.sl_no],
      ["Production Date", productionTime(row.timestamp)],
    ],
    tests: [tests.slice(0, half), tests.slice(half)],
    authentication: [
      ["Tested By", tested_by || "-"],
      ["Tested On", productionTime(tested_at)],
      ["Result", overall],
    ],
  };
}
