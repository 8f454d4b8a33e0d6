import { isNil } from "es-toolkit";
import { listOf } from "@/data/lenient";
import {
  type ProductionItem,
  type QcModule,
  type QcTest,
  type QcTestOptions,
  type QcTestResult,
  type QcTestResults,
  QcTestStatus,
} from "@/data/records";
import { settings } from "@/data/settings";
import type { InventoryRow } from "../items/rows";

export type PlanModule = Required<QcModule>;

export interface QcTestPlan {
  /** The modules that have visible manual tests, with only these. */
  manual: PlanModule[];
  /** Likewise for the automatic tests. */
  automatic: PlanModule[];
  test_results: QcTestResults;
  definition_version?: number | string;
  test_status?: number;
}

const modulesWith = (modules: QcModule[] | undefined, keeps: (test: QcTest) => boolean) =>
  listOf(modules)
    .map((module): PlanModule => ({ ...module, tests: listOf(module.tests).filter(keeps) }))
    .filter(({ tests }) => tests.length > 0);

export function planOf({ options, details }: QcTestOptions, item: ProductionItem): QcTestPlan {
  const test_status = Number(details?.status ?? item.qc_test_status ?? QcTestStatus.notTested);
  return {
    manual: modulesWith(
      options?.modules,
      ({ type, visible }) => type === "manual" && String(visible) !== "0",
    ),
    automatic: modulesWith(options?.modules, ({ type }) => type === "auto"),
    // An empty record may come as a list.
    test_results: { ...details?.test_results },
    definition_version: details?.definition_version ?? options?.definition_version,
    test_status,
  };
}

export const hasPassed = ({ status }: QcTestResult) => Boolean(Number(status));

/** Some results are only a value. */
export const isJudged = ({ status }: QcTestResult) => !isNil(status);

export const isVerdict = (status: number | undefined) =>
  status === QcTestStatus.passed || status === QcTestStatus.failed;

/** Only some types of circuits have a testing manual. */
export function manualLinkOf({ type, all_data }: InventoryRow): string | undefined {
  const file = type === "circuit" && settings.TESTING_MANUALS.get(String(all_data.type_id));
  if (!file) return undefined;
  const filename = encodeURIComponent(`production/qc/testing-manuals/${file}`);
  return `${settings.TESTING_MANUALS_HOST.replace(/\/$/, "")}/files-storage/download?filename=${filename}&app=kelvra`;
}
