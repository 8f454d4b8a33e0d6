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

/** `modules` are those of the plans of the product's parts; `log` is the product's last. */
export function reportOf(
  row: InventoryRow,
  modules: QcModule[],
  log: QcTestLog | undefined,
  at: number,
): QualityTestReport {
  const { test_results, test_status, tested_by, tested_at } = log?.values ?? {};
  const overall = verdicts[Number(test_status)] ?? "-";
  const resultOf = (key: string) => {
    const results = Object.values(test_results?.[key] ?? {}).filter(isJudged);
    if (results.length === 0) return overall;
    return results.every(hasPassed) ? "Pass" : "Fail";
  };
  const tests: Rows = [
    ...modules.map(({ key, name }): Rows[number] => [name, resultOf(key)]),
    ...fixedTests.map((name): Rows[number] => [name, overall]),
  ];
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
