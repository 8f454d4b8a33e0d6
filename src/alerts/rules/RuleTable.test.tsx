// @vitest-environment jsdom
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { AlertRule } from "@/data/records";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { notifyUser } from "@/kit/feedback/notify-user";
import { isDialogOpen, press, type } from "@/kit/fake-user";
import { displayName } from "../records/rules";
import { RuleQuickOptionsModal } from "./RuleQuickOptionsModal";
import { RuleTable } from "./RuleTable";
import type { RuleScope } from "./scopes";

vi.mock("@/kit/feedback/notify-user");
afterEach(() => vi.unstubAllGlobals());

const lowFuel: AlertRule = {
  id: 7,
  name: "Low Fuel",
  expression: { expression: "{{data_packet::value}} < {{rule_data::limit}}" },
  rule_data: { limit: 25 },
};

test("what is refused leaves limits, switches and ticks as they were, and what was typed until it is discarded", async () => {
  const rules = [{ ...lowFuel, is_active: true }];
  const setStatus = () => Promise.reject(new RequestFailure("refused", "Not yours"));
  const calls = { load: async () => rules, setStatus };
  const scope = { key: "DG", ...calls, mayEdit: true, isLocked: () => false } as unknown as RuleScope;
  render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  const box = await screen.findByLabelText<HTMLInputElement>("Select Low Fuel");
  const limit = screen.getByLabelText<HTMLInputElement>(/of Low Fuel$/);
  const state = () => [
    limit.value,
    screen.getByLabelText("Low Fuel").getAttribute("aria-checked"),
    box.checked,
  ];
  fireEvent.click(box);
  fireEvent.change(limit, { target: { value: "35" } });
  await press("Make Inactive");
  await waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("error", "Not yours", "toast"));
  expect(state()).toEqual(["35", "true", true]);
  await press("Discard");
  expect(state()).toEqual(["25", "true", true]);
  expect(screen.queryByText("Save")).toBeNull();
  await press("Deselect All");
  expect(state()).toEqual(["25", "true", false]);
});

test("the values of a template are saved together, and those of another wait for a press of their own", async () => {
  const rule = (id: number, name: string): AlertRule => ({
    ...{ id, name, is_active: true },
    expression: { expression: "{{rule_data::limit}} for {{rule_data::minutes}}" },
    rule_data: { limit: 25, minutes: 5 },
  });
  const saveData = vi.fn(async () => ({}));
  const calls = { load: async () => [rule(7, "Low Fuel"), rule(8, "High Load")], saveData };
  const scope = { key: "DG", ...calls, mayEdit: true, isLocked: () => false } as unknown as RuleScope;
  render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  await screen.findByText("Low Fuel");
  type("limit of High Load", "90");
  type("minutes of High Load", "9");
  type("limit of Low Fuel", "35");
  type("minutes of Low Fuel", "6");
  fireEvent.click(screen.getAllByText("Save")[0]!);
  await waitFor(() => expect(screen.getAllByText("Save")).toHaveLength(1));
  const values = screen.getAllByLabelText<HTMLInputElement>(/^(limit|minutes) of/).map(({ value }) => value);
  expect(values).toEqual(["35", "6", "90", "9"]);
  await press("Save");
  await waitFor(() => expect(screen.queryByText("Save")).toBeNull());
  expect(saveData.mock.calls).toEqual([
    [7, { limit: "35", minutes: "6" }],
    [8, { limit: "90", minutes: "9" }],
  ]);
});

/** A list in which the save of a limit hangs while it reads; `answer` ends that. */
async function hangingSave() {
  let answer!: () => Promise<void>;
  const load = vi.fn(async () => [lowFuel]);
  const saveData = vi.fn(async () => ({}));
  const reset = vi.fn(async () => ({}));
  const calls = { load, saveData, reset };
  const scope = { key: "DG", ...calls, mayEdit: true, isLocked: () => false } as unknown as RuleScope;
  const open = () =>
    render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  const save = async (limit: string) => {
    fireEvent.change(await screen.findByLabelText(/of Low Fuel$/), { target: { value: limit } });
    fireEvent.click(screen.getByText("Save"));
  };
  const { unmount } = open();
  await screen.findByText("Low Fuel");
  load.mockReturnValueOnce(new Promise((done) => (answer = () => act(async () => done([lowFuel])))));
  await save("35");
  return { load, saveData, reset, save, answer, reopen: () => (unmount(), open()) };
}

test("a limit whose save hung before it was sent doesn't undo a later one", async () => {
  const { saveData, save, answer, reopen } = await hangingSave();
  reopen();
  await save("12");
  await waitFor(() => expect(saveData).toHaveBeenCalledOnce());
  await answer();
  expect(saveData.mock.calls).toEqual([[7, { limit: "12" }]]);
});

test("a limit of a rule that a colleague has deleted meanwhile isn't sent, and it says so", async () => {
  const { load, saveData, save, answer, reopen } = await hangingSave();
  reopen();
  load.mockResolvedValue([]);
  await save("12");
  const gone = "This rule could not be found.";
  await waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("error", gone, "toast"));
  await answer();
  expect(saveData).not.toHaveBeenCalled();
});

test("nor does it come back over its default, which is shown", async () => {
  const { load, saveData, reset, answer } = await hangingSave();
  fireEvent.click(screen.getByLabelText("Select Low Fuel"));
  fireEvent.click(screen.getAllByText("Reset to default").at(-1)!);
  await waitFor(() => expect(isDialogOpen()).toBe(true));
  expect(reset).not.toHaveBeenCalled();
  load.mockResolvedValue([{ ...lowFuel, rule_data: { limit: 40 } }]);
  await press("Ok");
  await waitFor(() => expect(reset).toHaveBeenCalledWith([7]));
  await answer();
  expect(screen.getByLabelText<HTMLInputElement>(/of Low Fuel$/).value).toBe("40");
  expect(saveData).not.toHaveBeenCalled();
});

test("a station's warning is switched on, also when its new limit is saved right after", async () => {
  const pair = ["Warning", "Danger"].map((severity, place) => ({
    id: 3 + place,
    name: `SO2 ${severity}`,
    tags: [severity, "so2"],
    expression: { expression: `{{rule_data::ul_${severity.toLowerCase()}}}` },
    rule_data: { [`ul_${severity.toLowerCase()}`]: 10 * (place + 1) },
  }));
  const setStatus = vi.fn(async () => ({}));
  const saveChanges = vi.fn(() => new Promise(() => {}));
  const thing = { isStation: true, saveChanges };
  const calls = { load: async () => pair, setStatus, isLocked: () => false };
  const scope = { key: "Stack", thing, ...calls } as unknown as RuleScope;
  render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  fireEvent.change(await screen.findByLabelText("Threshold of SO2 Warning"), { target: { value: "12" } });
  const toggle = screen.getByRole<HTMLButtonElement>("switch", { name: "SO2 Warning" });
  fireEvent.click(toggle);
  fireEvent.click(screen.getByText("Save"));
  await waitFor(() => expect(saveChanges).toHaveBeenCalledOnce());
  expect(setStatus).toHaveBeenCalledWith([{ id: 3, is_active: true }]);
  expect(toggle.disabled).toBe(true);
});

test("where only one of two limits could be saved, that one is shown as saved, and the other waits", async () => {
  const ruleOf = (id: number, severity: string, rule_data: AlertRule["rule_data"]): AlertRule => ({
    ...{ id, name: `SO2 ${severity}`, is_active: true, tags: [severity, "so2"], rule_data },
    expression: { expression: `{{rule_data::ul_${severity.toLowerCase()}}}` },
  });
  const pairWith = (ul_danger: number) => [
    ruleOf(3, "Warning", { ul_warning: 10, ul_danger }),
    ruleOf(4, "Danger", { ul_danger }),
  ];
  const load = vi.fn(async () => pairWith(20));
  const saveChanges = vi
    .fn(async () => ({}))
    .mockImplementationOnce(async () => {
      load.mockResolvedValue(pairWith(30));
      return {};
    });
  saveChanges.mockRejectedValue(new RequestFailure("refused", "Not yours"));
  const thing = { isStation: true, saveChanges };
  const scope = { key: "Stack", thing, load, isLocked: () => false } as unknown as RuleScope;
  render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  await screen.findByLabelText("Threshold of SO2 Danger");
  type("Threshold of SO2 Warning", "12");
  type("Threshold of SO2 Danger", "30");
  fireEvent.click(screen.getAllByText("Save")[0]!);
  await waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("error", "Not yours", "toast"));
  await waitFor(() => expect(screen.getAllByText("Save")).toHaveLength(1));
  const limits = screen.getAllByLabelText<HTMLInputElement>(/^Threshold of/).map(({ value }) => value);
  expect(limits).toEqual(["12", "30"]);
});

test.each([
  ["Make Active", "setStatus", [7, 9].map((id) => ({ id, is_active: true }))],
  ["Make Inactive", "setStatus", [7, 9].map((id) => ({ id, is_active: false }))],
  ["Reset to default", "reset", [7, 9]],
])("%s changes the ticked rules, and no others", async (action, change, sent) => {
  vi.mocked(notifyUser).mockClear();
  const calls = { setStatus: vi.fn(async () => ({})), reset: vi.fn(async () => ({})) };
  const load = async () => ["Low Fuel", "High Load", "Overspeed"].map((name, at) => ({ id: 7 + at, name }));
  const scope = { key: "DG", load, ...calls, mayEdit: true, isLocked: () => false } as unknown as RuleScope;
  render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  const other = await screen.findByLabelText("Select High Load");
  fireEvent.click(screen.getByLabelText("Select all"));
  fireEvent.click(other);
  // A question of the test before may still be fading.
  fireEvent.click(screen.getAllByText(action).at(-1)!);
  const confirm = () =>
    fireEvent.click(document.querySelector(".ant-modal:not(.ant-zoom-leave) .ant-btn-dangerous")!);
  if (change === "reset") await waitFor(confirm);
  await waitFor(() => expect(calls[change as "reset"].mock.calls).toEqual([[sent]]));
  const told = change === "reset" ? "Rules reset to default!" : "Rule status updated!";
  await waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("success", told, "toast"));
  // After a reset all rules are loaded anew, and none is ticked.
  const isTicked = () => screen.getByLabelText<HTMLInputElement>("Select Overspeed").checked;
  await waitFor(() => expect(isTicked()).toBe(change !== "reset"));
});

test("while things are changed one by one, it says how many are done, and that the page must stay open", async () => {
  let onProgress!: (done: number, all: number) => void;
  const reset = vi.fn((tell: typeof onProgress) => ((onProgress = tell), new Promise(() => {})));
  const activate = vi.fn();
  render(<RuleQuickOptionsModal things={[]} options={{ reset, activate }} onClose={() => {}} />);
  await press("Reset to default values for all alert Template for all things");
  await press("Apply");
  act(() => onProgress(1, 3));
  screen.getByText("1 of 3 things are done. Please keep this page open.");
  act(() => onProgress(3, 3));
  expect(screen.queryByText(/Please keep this page open/)).toBeNull();
});

test("what is ticked stays so when the answer to a change is lost", async () => {
  await hangingSave();
  const box = screen.getByLabelText<HTMLInputElement>("Select Low Fuel");
  fireEvent.click(box);
  await act(async () => tellLostAnswer());
  expect(box.checked).toBe(true);
});

test("a phone that is turned shows all rules again: its list has no ticks", async () => {
  const rules = [lowFuel, { ...lowFuel, id: 8, name: "High Load" }];
  const scope = { key: "DG", load: async () => rules, isLocked: () => false } as unknown as RuleScope;
  const table = () => (
    <RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />
  );
  const { rerender } = render(table());
  fireEvent.click(await screen.findByLabelText("Select Low Fuel"));
  fireEvent.click(screen.getByLabelText("Show Selected Only"));
  expect(screen.queryByText("High Load")).toBeNull();
  // Without ticks there is nothing to show alone.
  await press("Select Low Fuel");
  screen.getByText("High Load");
  await press("Select Low Fuel");
  await press("Show Selected Only");
  expect(screen.queryByText("High Load")).toBeNull();
  vi.stubGlobal("innerWidth", 390);
  rerender(table());
  expect(screen.getByText("High Load")).toBeTruthy();
});
