import { omit, pick } from "es-toolkit";
import { readsAsNumber } from "@/data/lenient";
import { type QcTest, type QcTestResults, QcTestStatus } from "@/data/records";
import { holds } from "@/kit/forms/audit/condition";
import { isVerdict, type PlanModule, type QcTestPlan } from "./plan";

/** Whether an entry meets a test's condition. It reaches the condition as data, whatever it holds. */
export function evaluateSuccessCondition(condition: string | undefined, entry: string): boolean {
  if (!entry.trim()) return false;
  if (!condition?.trim()) return true;
  const isNumber = readsAsNumber(entry);
  // Conditions know numbers without exponents and leading zeros only.
  const number = Number(entry).toLocaleString("en-US", { useGrouping: false, maximumFractionDigits: 20 });
  const readable = condition.replace(/(["']?)@value@\1/g, (_, quote: string) =>
    isNumber && !quote ? "{{number}}" : '"{{entry}}"',
  );
  return holds(readable, { number, entry });
}

export interface ManualTest {
  modules: PlanModule[];
  /** With whatever was stored, also of automatic tests. */
  test_results: QcTestResults;
  /** Keys of the modules that the platform has whole. */
  complete: string[];
  /** Position of the module in sight. */
  shown: number;
  /** Passed or failed: nothing can be entered any more. */
  verdict?: number;
}

/** A test that has no control can't hold its module up. */
const canBeEntered = ({ result_type = "" }: QcTest) =>
  ["single", "custom:float", "custom:text"].includes(result_type);

const isFilled = ({ key, tests }: PlanModule, results: QcTestResults) =>
  tests.filter(canBeEntered).every((test) => results[key]?.[test.key]);

/** The first module that is not complete, else the last: nobody gets beyond it. */
export function reachOf({ modules, complete }: Pick<ManualTest, "modules" | "complete">): number {
  const open = modules.findIndex(({ key }) => !complete.includes(key));
  return open < 0 ? modules.length - 1 : open;
}

/** An item that has passed or failed is tested afresh; every other goes on where it was left. */
export function startManualTest({ manual: modules, test_status, ...plan }: QcTestPlan): ManualTest {
  const test_results = isVerdict(test_status) ? {} : plan.test_results;
  const complete = modules.filter((module) => isFilled(module, test_results)).map(({ key }) => key);
  return { modules, test_results, complete, shown: reachOf({ modules, complete }) };
}

/** The module in sight. A test without modules has no tab. */
export const shownModule = ({ modules, shown }: ManualTest) => modules[shown]!;

export const isEditable = (test: ManualTest) =>
  test.verdict === undefined && !test.complete.includes(shownModule(test).key);

export const canSubmit = (test: ManualTest) =>
  isEditable(test) && isFilled(shownModule(test), test.test_results);

/** A value that is emptied again stays an entry, and a failed one. */
export function withValue(manual: ManualTest, test: QcTest, value: string): ManualTest {
  const { test_results } = manual;
  const { key } = shownModule(manual);
  const result = { value, status: evaluateSuccessCondition(test.success_condition, value) };
  return {
    ...manual,
    test_results: { ...test_results, [key]: { ...test_results[key], [test.key]: result } },
  };
}

/** For what could not be read as a measurement, where there was none before. */
export function withoutValue(manual: ManualTest, test: QcTest): ManualTest {
  const { test_results } = manual;
  const { key } = shownModule(manual);
  return { ...manual, test_results: { ...test_results, [key]: omit(test_results[key] ?? {}, [test.key]) } };
}

/** The test over other results than it was opened with: only what was entered into the module in sight is its own. */
export function over(test_results: QcTestResults, manual: ManualTest): ManualTest {
  const { key, tests } = shownModule(manual);
  const entered = pick(
    manual.test_results[key] ?? {},
    tests.map((test) => test.key),
  );
  const complete = manual.modules.filter((module) => module.key !== key && isFilled(module, test_results));
  return {
    ...manual,
    test_results: { ...test_results, [key]: { ...test_results[key], ...entered } },
    complete: complete.map((module) => module.key),
  };
}

/** After the platform has taken the shown module and answered with the item's status. */
export function withStatus(manual: ManualTest, status: number): ManualTest {
  if (status === QcTestStatus.failed) return { ...manual, verdict: status };
  const { modules } = manual;
  const complete = [...manual.complete, shownModule(manual).key];
  const verdict = isVerdict(status) ? status : undefined;
  return { ...manual, complete, verdict, shown: reachOf({ modules, complete }) };
}
