import { listOf } from "@/data/lenient";
import { type QcTest, type QcTestLog, type QcTestResult, QcTestStatus } from "@/data/records";

export type TestType = "manual" | "auto";

export interface LogModule {
  key: string;
  name: string;
  rows: { test: QcTest; result: QcTestResult }[];
}

/** The modules of one tab of a log, each with its stored results. Hidden tests count here. */
export function logModulesOf({ definition, values }: QcTestLog, type: TestType): LogModule[] {
  const modules = listOf(definition?.modules);
  const allTests = modules.flatMap(({ tests }) => listOf(tests));
  return modules.flatMap(({ key, name, tests }) => {
    const own = listOf(tests);
    const rows = Object.entries(values?.test_results?.[key] ?? {}).flatMap(([testKey, result]) => {
      const test = [...own, ...allTests].find((one) => one.key === testKey);
      return test?.type === type ? [{ test, result }] : [];
    });
    return rows.length > 0 || own.some((test) => test.type === type) ? [{ key, name, rows }] : [];
  });
}

/** Each tab has its own code for a test that is incomplete. */
export function logStatusOf({ values }: QcTestLog, type: TestType): number | undefined {
  const status = Number(values?.test_status ?? Number.NaN);
  const ofOtherTab = type === "manual" ? QcTestStatus.incomplete : QcTestStatus.inProgress;
  return status === ofOtherTab ? undefined : status;
}

export const resultText = ({ test, result }: LogModule["rows"][number]) =>
  [result.value ?? "", test.result_unit ?? ""].join(" ").trim();
