// @vitest-environment jsdom
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { AlertRule } from "@/data/records";
import { displayName } from "../records/rules";
import { RuleTable } from "./RuleTable";
import type { RuleScope } from "./scopes";

vi.mock("@/kit/feedback/notify-user");

const lowFuel: AlertRule = {
  id: 7,
  name: "Low Fuel",
  expression: { expression: "{{data_packet::value}} < {{rule_data::limit}}" },
  rule_data: { limit: 25 },
};

test("a limit whose save hung before it was sent doesn't undo a later one", async () => {
  let answer!: (rules: AlertRule[]) => void;
  const load = vi.fn(async () => [lowFuel]);
  const saveData = vi.fn(async () => ({}));
  const scope = { key: "DG", load, saveData, mayEdit: true, isLocked: () => false } as unknown as RuleScope;
  const open = () =>
    render(<RuleTable scope={scope} nameOf={displayName} keeps={() => true} offersMaintenance={false} />);
  const save = async (limit: string) => {
    fireEvent.change(await screen.findByLabelText(/of Low Fuel$/), { target: { value: limit } });
    fireEvent.click(screen.getByText("Save"));
  };
  const { unmount } = open();
  await screen.findByText("Low Fuel");
  load.mockReturnValueOnce(new Promise((done) => (answer = done)));
  await save("35");
  unmount();
  open();
  await save("12");
  await waitFor(() => expect(saveData).toHaveBeenCalledOnce());
  await act(async () => answer([lowFuel]));
  expect(saveData.mock.calls).toEqual([[7, { limit: "12" }]]);
});
