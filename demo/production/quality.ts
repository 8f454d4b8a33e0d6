import { type ProductionItem, type QcTestLog, type QcTestResults, QcTestStatus } from "@/data/records";
import { type Plan, planFor, testsOf } from "./plans";
import { type Entry, entityTypes } from "./store";

export const DEFINITION_VERSION = 3;

/** The oldest first; the last one is the test that is under way, unless that was reset. */
const logs = new Map<ProductionItem, QcTestLog[]>();

export const logsOf = (item: ProductionItem) => logs.get(item) ?? [];

export const planOfItem = ({ list, item }: Entry): Plan =>
  planFor(entityTypes[list], list === "circuits" ? item.version_id : item.type_id);

export const resultsOf = (item: ProductionItem): QcTestResults =>
  (item.qc_test_status && logsOf(item).at(-1)?.values?.test_results) || {};

export const progressOf = ({ qc_test_progress, qc_test_status = 0 }: ProductionItem) => ({
  qc_test_progress: Number(qc_test_progress),
  qc_test_status,
});

export const qrCodeFor = (item: Pick<ProductionItem, "id">) => `KP${item.id}${"ABCDEFGH"[item.id % 8]}Q`;

/** Takes the results of the tests of one type; those of the other type stay. A new log follows a verdict. */
export function record(
  entry: Entry,
  type: "manual" | "auto",
  given: QcTestResults,
  by: { tested_by: string; tested_at: number },
) {
  const { item } = entry;
  const modules = planOfItem(entry);
  const tests = testsOf(modules);
  const stored = resultsOf(item);
  const isUnderWay = item.qc_test_status === QcTestStatus.inProgress;
  // Who tests a finished item by hand begins a whole new test; a new run repeats only its own part.
  const kept = isUnderWay || type === "auto" ? stored : {};
  const test_results: QcTestResults = {};
  const results = tests.flatMap(({ module, test }) => {
    const result = (test.type === type ? given : kept)[module]?.[test.key];
    if (result) (test_results[module] ??= {})[test.key] = result;
    return result ?? [];
  });
  let test_status: number = results.length === tests.length ? QcTestStatus.passed : QcTestStatus.inProgress;
  if (results.some(({ status }) => !status)) test_status = QcTestStatus.failed;

  const earlier = isUnderWay ? logsOf(item).slice(0, -1) : logsOf(item);
  const definition = { definition_version: DEFINITION_VERSION, modules };
  logs.set(item, [...earlier, { definition, values: { test_results, test_status, ...by } }]);
  item.qc_test_status = test_status;
  item.qc_test_progress = Math.floor((100 * results.length) / tests.length);
  if (test_status === QcTestStatus.passed && item.sl_no.startsWith("ckt_")) item.sl_no = qrCodeFor(item);
}

/** What an item answers to its first `count` tests of one type; with `fails` the last of these goes wrong. */
export function answersOf(entry: Entry, type: "manual" | "auto", count = Infinity, fails = false) {
  const tests = testsOf(planOfItem(entry))
    .filter(({ test }) => test.type === type)
    .slice(0, count);
  const results: QcTestResults = {};
  for (const [index, { module, test }] of tests.entries()) {
    const isBad = fails && index === tests.length - 1;
    (results[module] ??= {})[test.key] = { value: isBad ? "0" : test.good, status: !isBad };
  }
  return results;
}

/** These never pass their automatic tests. */
export const faulty = new Set<ProductionItem>();
