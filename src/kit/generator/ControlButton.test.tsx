import type { ReactNode } from "react";
import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { triggerThingCommand } from "@/data/socket";
import { PageDialogs } from "@/kit/dialogs/PageDialogs";
import { ControlButton, type ControlButtonProps } from "./ControlButton";

const allowed = { dg_start: { status: "allowed" }, dg_stop: { status: "allowed" } } as const;
const pressSwitch = () => fireEvent.click(screen.getByRole("switch"));
const confirm = () => fireEvent.click(screen.getByText("Apply Changes"));

const openMachine = vi.fn();
/** The row or card of the machine. */
const Card = ({ children }: { children?: ReactNode }) => (
  // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- stands for a page's card
  <div onClick={openMachine}>{children}</div>
);

function setUp(wrapper: typeof PageDialogs | typeof Card = Card) {
  const triggerCommand = vi.fn<typeof triggerThingCommand>();
  const control = (props?: Partial<ControlButtonProps>) => (
    <ControlButton
      thing_id={7}
      client_id={3}
      application_id={16}
      onCommand="dg_start"
      offCommand="dg_stop"
      dgStatus="0"
      thingCommandStatus={allowed}
      isControlEnabled
      getViewAccess
      triggerCommand={triggerCommand}
      {...props}
    />
  );
  const { rerender } = render(control(), { wrapper });
  return {
    triggerCommand,
    change: (props: Partial<ControlButtonProps>) => rerender(control(props)),
    leave: () => rerender(null),
  };
}

test("the command that the dialog names is sent once, its answer is shown, and the machine's page stays closed", async () => {
  const { triggerCommand, change } = setUp();
  pressSwitch();
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  // Somebody starts the machine by hand while the dialog is open.
  change({ dgStatus: "1" });
  screen.getByText("Please enter your password to start the DG.");
  confirm();
  confirm();
  expect(openMachine).not.toHaveBeenCalled();
  expect(triggerCommand).toHaveBeenCalledTimes(1);
  expect(triggerCommand.mock.calls[0]!.slice(1, 6)).toEqual(["dg_start", "secret", 7, 3, 16]);

  // The machine runs: it can be stopped, whatever became of the answer to the start.
  expect(screen.getByRole("switch").getAttribute("aria-disabled")).toBe("false");
  change({ dgStatus: "0" });
  expect(screen.getByRole("switch").getAttribute("aria-busy")).toBe("true");
  triggerCommand.mock.calls[0]![6]({ status: "failure", message: "Wrong password" });
  await screen.findByText("Wrong password");
  expect(screen.getByRole("switch").getAttribute("aria-busy")).toBe("false");
});

test("a dialog stays when its machine leaves the list, until it is answered, and so does the answer", async () => {
  const { triggerCommand, change, leave } = setUp(PageDialogs);
  pressSwitch();
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  change({ dgStatus: "1" });
  leave();
  confirm();
  expect(triggerCommand.mock.calls.map((call) => call.slice(1, 4))).toEqual([["dg_start", "secret", 7]]);
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  triggerCommand.mock.calls[0]![6]({ status: "failure", message: "The machine is locked" });
  await screen.findByText("The machine is locked");
});

test("a command that is no longer allowed is not sent", async () => {
  const { triggerCommand, change } = setUp();
  pressSwitch();
  change({ thingCommandStatus: { dg_start: { status: "disallowed" } } });
  confirm();
  await screen.findByText(/no longer available/);
  expect(triggerCommand).not.toHaveBeenCalled();
});

const lock: Partial<ControlButtonProps> = {
  featureLockUnlock: true,
  isOnlyLock: true,
  isRentalDG: true,
  onCommand: "dg_lock",
  offCommand: "dg_unlock",
  dgLockStatus: 0,
  operation_mode: "manual",
  rent_status: "ongoing",
  thingCommandStatus: { dg_lock: { status: "allowed" } },
};

test.each<[string, Partial<ControlButtonProps>]>([
  [
    "the platform doesn't allow it now",
    { thingCommandStatus: { dg_start: { status: "disallowed", message: "The DG is locked" } } },
  ],
  ["the user lacks the right", { getViewAccess: false }],
  ["remote control isn't enabled for the machine", { isControlEnabled: 0 }],
  ["the machine is offline", { dgStatus: "2" }],
  ["the rental order is closed", { ...lock, rent_status: "completed" }],
  ["the rented machine switches itself", { ...lock, operation_mode: "auto" }],
])("nobody is asked for a password where %s", (_, props) => {
  const { change } = setUp();
  change(props);
  pressSwitch();
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(screen.queryByText("The DG is locked")).toBeNull();
});

test("a rented machine is locked while its order is ongoing, and the answer says which it was, and whether it is done", async () => {
  const { triggerCommand, change } = setUp();
  change({ ...lock, thing_name: "DG 12" });
  pressSwitch();
  screen.getByText("DG 12");
  screen.getByText("Please enter your password to lock the DG.");
  confirm();
  expect(triggerCommand.mock.calls.map((call) => call.slice(1, 6))).toEqual([["dg_lock", "", 7, 3, 16]]);
  triggerCommand.mock.calls[0]![6]({ status: "failure", message: "Wrong password" });
  const refused = await screen.findByText("DG 12: Wrong password");
  expect(refused.closest(".alert-error")).toBeTruthy();

  pressSwitch();
  fireEvent.keyDown(screen.getByPlaceholderText("Enter Password"), { key: "Enter" });
  triggerCommand.mock.calls[1]![6]({ status: "success", message: "The DG is locked now" });
  const done = await screen.findByText("DG 12: The DG is locked now");
  expect(done.closest(".alert-success")).toBeTruthy();
});

test("a password that was typed and not used is forgotten, and a dialog never moves to another machine", () => {
  const { triggerCommand, change } = setUp();
  pressSwitch();
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  fireEvent.click(screen.getByText("Close"));
  expect(screen.queryByRole("dialog")).toBeNull();
  pressSwitch();
  confirm();
  expect(triggerCommand.mock.calls[0]![2]).toBe("");
  triggerCommand.mock.calls[0]![6]({ status: "success" });

  pressSwitch();
  change({ thing_id: 8 });
  expect(screen.queryByRole("dialog")).toBeNull();
});

test.each<[string, Partial<ControlButtonProps>, string]>([
  ["runs", { dgStatus: "1" }, "Running DG Status: Running on (poweroff)"],
  ["stands", { dgStatus: "0" }, "Stopped DG Status: Stopped off (poweroff)"],
  ["is offline", { dgStatus: "2" }, "Not Connected DG Status: Not Connected off (poweroff), no use"],
  [
    "is being started",
    { dgStatus: "0", thingCommandStatus: { dg_start: { status: "in_process" } } },
    "Loading... Loading... off (loading), no use",
  ],
  [
    "is locked",
    { ...lock, dgLockStatus: 1, thingCommandStatus: { dg_unlock: { status: "allowed" } } },
    "DG Status: Locked on (lock)",
  ],
  ["is unlocked", lock, "DG Status: Unlocked off (unlock)"],
])("of a machine that %s, its control says so", (_, props, text) => {
  const { change } = setUp();
  change({ assetType: "DG", enableSideText: true, ...props });
  const control = screen.getByRole("switch");
  const beside = document.querySelector(".control-status")?.textContent;
  const state = control.ariaChecked === "true" ? "on" : "off";
  const sign = `(${control.querySelector("[role=img]")?.ariaLabel})`;
  const use = control.ariaDisabled === "true" ? ", no use" : "";
  expect([beside, control.ariaLabel, state, sign].filter(Boolean).join(" ") + use).toBe(text);
  // Where no text stands beside it, only its grey tells that.
  expect(control.matches(".not-connected")).toBe(text.includes("Not Connected"));
});

test("the labelled lock says how the machine stands, and asks before it changes that", () => {
  const { change, triggerCommand } = setUp();
  change({ ...lock, isOnlyLock: false });
  fireEvent.click(screen.getByRole("button", { name: /DG Unlocked/ }));
  confirm();
  expect(triggerCommand.mock.calls.map(([, command]) => command)).toEqual(["dg_lock"]);
  const unlocking = { dg_unlock: { status: "allowed" } } as const;
  change({ ...lock, isOnlyLock: false, dgLockStatus: 1, thingCommandStatus: unlocking });
  fireEvent.click(screen.getByRole("button", { name: /DG Locked/ }));
  screen.getByText("Please enter your password to unlock the DG.");
  confirm();
  expect(triggerCommand.mock.lastCall![1]).toBe("dg_unlock");
});
