import { afterEach, describe, expect, test, vi } from "vitest";
import type { QcModule, QcTest, QcTestResults } from "@/data/records";
import { FakeSocket } from "@/data/socket/fake-socket";
import { item } from "../fixtures";
import { noRun, QcTestLink } from "./automatic-test";
import { logModulesOf } from "./log";
import {
  canSubmit,
  evaluateSuccessCondition,
  isEditable,
  startManualTest,
  withStatus,
  withValue,
} from "./manual-test";
import { planOf } from "./plan";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => (socket = new FakeSocket()),
}));

afterEach(() => void vi.useRealTimers());

test.each([
  ["@value@ >= 3 && @value@ <= 12", "9", true],
  ["@value@ >= 3 && @value@ <= 12", " 007 ", true],
  ["@value@ > 0 && @value@ < 1", "1e-7", true],
  ["@value@ < -0.4", "-.5", true],
  ["@value@ > .5", "0.6", true],
  ["@value@ < 5", "3 V", false],
  ["@value@ < 5", " ", false],
  ['@value@ == "Yes"', "Yes", true],
  ['"@value@" == "01"', "01", true],
  ['@value@ == "Yes"', '" || "1" == "1', false],
  ['@value@ == "Yes"', "{{number}}", false],
  ["@value@ > 5", "1 || true", false],
  ['@value@ != "No"', 'a "b', true],
  ["check(@value@)", "1", false],
  [undefined, "anything", true],
])("%s with %j: %s", (condition, entry, result) => {
  expect(evaluateSuccessCondition(condition, entry)).toBe(result);
});

const manual = (key: string, visible = 1): QcTest => ({
  key,
  name: key,
  type: "manual",
  result_type: "custom:text",
  visible,
});
const auto = (key: string): QcTest => ({ key, name: key, type: "auto" });
const modules: QcModule[] = [
  { key: "x", name: "X", tests: [auto("x1")] },
  { key: "a", name: "A", tests: [manual("a1"), manual("hidden", 0)] },
  { key: "b", name: "B", tests: [manual("b1"), manual("b2"), auto("b3")] },
  // The second one has no control to enter it with, and holds nobody up.
  { key: "c", name: "C", tests: [manual("c1"), { ...manual("c2"), result_type: "photo" }] },
];
const ok = { value: "1", status: true };
const opened = (status: number, test_results: QcTestResults) =>
  startManualTest(planOf({ options: { modules }, details: { status, test_results } }, item(1, "C")));

describe("a manual test", () => {
  const halfway = { x: { x1: ok }, a: { a1: ok }, b: { b1: ok, b3: ok } };
  const whole = { a: { a1: ok }, b: { b1: ok, b2: ok }, c: { c1: ok } };

  test.each<[string, number, QcTestResults, number, boolean]>([
    ["only automatic results", 4, { x: { x1: ok } }, 0, true],
    ["a half-stored module", 4, halfway, 1, true],
    ["all modules stored", 4, whole, 2, false],
    ["a pass", 1, whole, 0, true],
    ["a failure", 3, halfway, 0, true],
  ])("after %s opens where the work is", (_, status, stored, shown, editable) => {
    const test = opened(status, stored);
    expect([test.shown, isEditable(test), canSubmit(test)]).toEqual([shown, editable, false]);
  });

  test("goes on module by module, and a verdict locks it", () => {
    const filled = withValue(opened(4, halfway), manual("b2"), "");
    expect(filled.test_results["b"]).toEqual({ b1: ok, b2: { value: "", status: false }, b3: ok });
    expect([canSubmit(filled), canSubmit({ ...filled, shown: 0 })]).toEqual([true, false]);
    expect(withStatus(filled, 4)).toMatchObject({ shown: 2, complete: ["a", "b"], verdict: undefined });
    const failed = withStatus(filled, 3);
    expect([failed.shown, failed.complete, isEditable(failed)]).toEqual([1, ["a"], false]);
    const passed = withStatus(filled, 1);
    expect([passed.verdict, passed.complete, isEditable(passed)]).toEqual([1, ["a", "b"], false]);
  });
});

test("each tab offers its own tests, and none that is hidden", () => {
  const { manual, automatic } = planOf({ options: { modules } }, item(1, "C"));
  const offered = [manual, automatic].map((tab) =>
    tab.map(({ name, tests }) => `${name}: ${tests.map(({ key }) => key).join()}`),
  );
  expect(offered).toEqual([
    ["A: a1", "B: b1,b2", "C: c1,c2"],
    ["X: x1", "B: b3"],
  ]);
});

test("a test has the definition of the stored results, also after a verdict, and else that of the plan", () => {
  const versionWith = (details: object) =>
    planOf({ options: { modules, definition_version: 4 }, details }, item(1, "C")).definition_version;
  expect(
    [{ status: 4, definition_version: 3 }, { status: 1, definition_version: 3 }, {}].map(versionWith),
  ).toEqual([3, 3, 4]);
});

test("a log's rows stand under their own module on each tab, whatever their order", () => {
  const log = {
    definition: { modules },
    values: { test_results: { b: { b3: ok, b1: ok }, a: { hidden: ok } } },
  };
  const rowsOf = (type: "manual" | "auto") =>
    logModulesOf(log, type).map(({ key, rows }) => `${key}:${rows.map(({ test }) => test.key).join()}`);
  expect(rowsOf("manual")).toEqual(["a:hidden", "b:b1", "c:"]);
  expect(rowsOf("auto")).toEqual(["x:", "b:b3"]);
});

describe("the link to the test service", () => {
  const entity = { entity_type: 3, entity_id: 7 };

  test("starts whenever it is connected, keeps what a status leaves out, and forgets the verdict for a retest", () => {
    let run = noRun;
    const link = new QcTestLink(entity, (next) => (run = next));
    socket.connect();
    socket.receive("update_test_status", {});
    expect([run.link, link.startAutoTest()]).toEqual(["waiting", true]);
    socket.receive("update_test_status", {
      details: { x: { x1: ok } },
      final_status: 3,
      failure_reason: "No",
    });
    socket.receive("update_test_status", { details: {}, final_status: null, warning: "Hot" });
    expect(run).toMatchObject({ details: { x: {} }, final_status: 3, failure_reason: "No", warning: "Hot" });
    socket.drop();
    expect(link.startAutoTest()).toBe(false);
    socket.connect();
    expect(link.startAutoTest()).toBe(true);
    expect(run).toEqual({ link: "ready", isStarted: true, details: { x: { x1: ok } } });
    expect(socket.sent.map(({ name }) => name)).toEqual([
      "connect_to_entity",
      "start_test_of_entity",
      "connect_to_entity",
      "start_test_of_entity",
    ]);
  });

  test("says so when the service stays silent, or is lost in the middle of a run", () => {
    vi.useFakeTimers();
    let run = noRun;
    const link = new QcTestLink(entity, (next) => (run = next));
    const greet = () => socket.receive("update_test_status", { details: {} });
    socket.connect();
    vi.advanceTimersByTime(8000);
    expect(run.link).toBe("unreachable");
    greet();
    link.startAutoTest();
    socket.receive("disconnect");
    expect(run.link).toBe("unreachable");
    greet();
    expect(run).toMatchObject({ link: "ready", wasCutOff: true });
    link.startAutoTest();
    expect(run.wasCutOff).toBeUndefined();
    // A service that has answered in time may say nothing for long.
    const patient = new QcTestLink(entity, (next) => (run = next));
    greet();
    vi.advanceTimersByTime(8000);
    expect(run.link).toBe("ready");
    patient.leave();
  });

  test.each([
    ["is answered", () => socket.receive("disconnected_from_entity")],
    ["gets no answer", () => vi.advanceTimersByTime(2000)],
  ])("closes when its goodbye %s", (_, then) => {
    vi.useFakeTimers();
    const link = new QcTestLink(entity, () => {});
    socket.connect();
    link.leave();
    expect([socket.sent[1], socket.isClosed]).toEqual([
      { name: "disconnect_from_entity", payload: entity },
      false,
    ]);
    then();
    expect(socket.isClosed).toBe(true);
  });
});
