import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { RunStatus, type ThingCommand } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { DgControlSwitch } from "./DgControlSwitch";

function setUp(
  dgStatus: RunStatus,
  command: ThingCommand,
  status: "allowed" | "in_process",
  isEnabled = true,
) {
  const ask = vi.fn<PlatformSocket["ask"]>(() => new Promise(() => {}));
  const switchOf = (thing_id: number) => (
    <DgControlSwitch
      socket={{ ask } as unknown as PlatformSocket}
      thing_id={thing_id}
      thing_name="DG 12"
      client_id={51}
      application_id={16}
      dgStatus={dgStatus}
      thingCommandStatus={{ [command]: { status } }}
      isControlEnabled={isEnabled}
    />
  );
  const { rerender } = render(switchOf(7));
  const control = screen.getByRole<HTMLButtonElement>("switch");
  return { ask, control, goOnTo: (thing_id: number) => rerender(switchOf(thing_id)) };
}

test.each([
  [RunStatus.stopped, "start", "dg_start"],
  [RunStatus.running, "stop", "dg_stop"],
] as const)(
  "the plain switch of a machine in state %s asks for the password to %s it, and sends that",
  (dgStatus, verb, command) => {
    const { ask, control } = setUp(dgStatus, command, "allowed");
    expect(control.ariaChecked).toBe(String(dgStatus === RunStatus.running));
    fireEvent.click(control);
    screen.getByText("DG 12");
    screen.getByText(`Please enter your password to ${verb} the DG.`);
    fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
    fireEvent.click(screen.getByText("Apply Changes"));
    expect(ask.mock.calls).toEqual([
      [
        "trigger_thing_command",
        { command, password: "secret", thing_id: 7, client_id: 51, application_id: 16 },
      ],
    ]);
  },
);

test("the plain switch stands where a running command leads, and is no use without remote control", () => {
  const starting = setUp(RunStatus.stopped, "dg_start", "in_process").control;
  expect([starting.ariaChecked, starting.ariaBusy]).toEqual(["true", "true"]);
  cleanup();
  const stopping = setUp(RunStatus.running, "dg_stop", "in_process").control;
  expect([stopping.ariaChecked, stopping.ariaBusy]).toEqual(["false", "true"]);
  cleanup();
  expect(setUp(RunStatus.stopped, "dg_start", "allowed", false).control.disabled).toBe(true);
});

test("a password that is asked for one machine is never sent for the next one", () => {
  const { control, goOnTo } = setUp(RunStatus.stopped, "dg_start", "allowed");
  fireEvent.click(control);
  screen.getByPlaceholderText("Enter Password");
  goOnTo(8);
  expect(screen.queryByPlaceholderText("Enter Password")).toBeNull();
});
