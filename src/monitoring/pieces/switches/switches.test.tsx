import { fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { Thing, ThingCategory } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { CustomerOfThing } from "@/kit/generator/CustomerOfThing";
import { generatorHeader } from "../../one-thing/kinds";
import { MachineHeader } from "../../one-thing/MachineHeader";
import { assetOf } from "../assets/assets";
import { AssetControls } from "../assets/AssetControls";
import { GeneratorRow } from "../list-view/GeneratorRow";
import { listRowsOf } from "../list-view/list-rows";
import { GeneratorPanelCard } from "../panel-card/GeneratorPanelCard";
import { getPanelData, type PanelOptions } from "../panel-card/panel-record";
import { LockSwitch } from "./machine-switches";

const allowed = { status: "allowed" } as const;
const thing: Thing = {
  id: 7,
  name: "Mill",
  category: 18,
  customer_id: 51,
  thing_details: {
    is_start_stop_control_enabled: "enable",
    is_lock_unlock_control_enabled: "enable",
    operation_mode: "manual",
    // How it was when it was set up.
    dg_lock_status: "0",
  },
  commands: { dg_start: allowed, dg_stop: allowed, dg_lock: allowed, dg_unlock: allowed },
};
const sets: ThingCategory = {
  id: 18,
  name: "DG Set",
  status_options: ["Stopped"],
  show_switch: true,
  show_lock: true,
};
const ask = vi.fn<PlatformSocket["ask"]>(() => new Promise(() => {}));
const context = { application_id: 16, socket: { ask } as unknown as PlatformSocket };

const allRights = { getRemoteAccess: true, getRemoteLockAccess: true };

interface PlaceProps {
  isRunning: string;
  /** Not every controller tells. */
  isLocked?: string;
  machine?: Thing;
  rights?: typeof allRights;
  kind?: ThingCategory;
}

/** In the list of all customers each machine is commanded under its own. */
function InList({ isRunning, isLocked, machine = thing, rights = allRights }: PlaceProps) {
  const latest = { thing_id: 7, time: 1, data: { dg_lock_status: isLocked } };
  const [row] = listRowsOf([7], [machine], [latest], () => isRunning, true, true);
  const user = { client_id: 1, user_preferences: {}, ...rights };
  return <GeneratorRow {...context} {...user} row={row!} isTank={false} isChosen={false} onChoose={noop} />;
}
function OnCard({ isRunning, isLocked, machine = thing, rights = allRights, kind = sets }: PlaceProps) {
  const row = { thing_id: 7, time: 1, data: { dg_lock_status: isLocked }, OnOffStatus: isRunning };
  const user = { client_id: 51, ...rights };
  return <AssetControls asset={assetOf(machine, row, kind)} context={{ ...context, ...user }} />;
}

function InHeader({ isRunning, isLocked, machine = thing, rights = allRights }: PlaceProps) {
  const row = { thing_id: 7, time: 1, data: { dg_lock_status: isLocked }, OnOffStatus: isRunning };
  const user = {
    getRemoteAccess: () => rights.getRemoteAccess,
    getRemoteLockAccess: () => rights.getRemoteLockAccess,
  };
  const page = { client_id: 51, application_id: 16, user_preferences: {}, ...user };
  return (
    <MachineHeader
      page={page as unknown as PageProps}
      thing={machine}
      row={row}
      status={isRunning}
      socket={context.socket}
      options={generatorHeader}
      makes={{}}
      showDrawer={noop}
    />
  );
}

/** It has no lock. Partners see it beside those of other customers, too. */
function OnGeneratorCard({ isRunning, machine = thing, rights = allRights }: PlaceProps) {
  const row = { thing_id: 7, time: 1, data: {}, OnOffStatus: isRunning };
  const options: PanelOptions = { level: "sensor", estimate: "never", lastRun: [] };
  const data = getPanelData({ thing: machine, row, digest: { param_data: [] }, options });
  const { getRemoteAccess } = rights;
  return (
    <GeneratorPanelCard
      {...context}
      data={{ ...data, client_id: machine.customer_id }}
      client_id={1}
      getRemoteAccess={getRemoteAccess}
    />
  );
}

test.each([
  ["0", "0", "DG Status: Stopped", "switch on", "dg_start"],
  ["1", "0", "DG Status: Running", "switch off", "dg_stop"],
  ["0", "0", "DG Status: Unlocked", "lock", "dg_lock"],
  ["0", undefined, "DG Status: Unlocked", "lock", "dg_lock"],
  ["0", "1", "DG Status: Locked", "unlock", "dg_unlock"],
])(
  "state %s, lock %s: a press on %j asks for the password to %s the machine, and sends that",
  async (isRunning, isLocked, name, verb, command) => {
    for (const Place of [InList, OnCard, InHeader, ...(/lock/.test(command) ? [] : [OnGeneratorCard])]) {
      ask.mockClear();
      const { unmount } = render(<Place isRunning={isRunning} isLocked={isLocked} />);
      fireEvent.click(screen.getByLabelText(name));
      screen.getByText(`Please enter your password to ${verb} the DG.`);
      fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
      fireEvent.click(screen.getByText("Apply Changes"));
      expect(ask.mock.calls).toEqual([
        [
          "trigger_thing_command",
          { command, password: "secret", thing_id: 7, client_id: 51, application_id: 16 },
        ],
      ]);
      unmount();
    }
  },
);

test("partners with machines of one name at several customers read whose machine they start or lock", () => {
  for (const Place of [InList, OnCard, InHeader, OnGeneratorCard]) {
    for (const name of ["DG Status: Stopped", "DG Status: Unlocked"]) {
      // The generator's card has no lock.
      if (Place === OnGeneratorCard && name === "DG Status: Unlocked") continue;
      const { unmount } = render(
        <CustomerOfThing value={(id) => (id === 7 ? "Skyline Towers" : "Another")}>
          <Place isRunning="0" isLocked="0" />
        </CustomerOfThing>,
      );
      fireEvent.click(screen.getByLabelText(name));
      expect(screen.getByText("Mill, Skyline Towers")).toBeTruthy();
      unmount();
    }
  }
});

const switchesIn = (machine: Thing, rights = allRights) =>
  [InList, OnCard, InHeader, OnGeneratorCard].map((Place) => {
    const { unmount } = render(<Place isRunning="0" isLocked="0" machine={machine} rights={rights} />);
    const switches = screen
      .queryAllByRole("switch")
      .map(({ ariaLabel, ariaDisabled }) => `${ariaLabel}${ariaDisabled === "true" ? ", not usable" : ""}`);
    unmount();
    return switches;
  });

const start = "DG Status: Stopped";
const lock = "DG Status: Unlocked";
const noStart = "Remote ON/OFF access not available, not usable";

test.each([
  ["start", { getRemoteAccess: true, getRemoteLockAccess: false }, [[start], [start], [start], [start]]],
  [
    "lock",
    { getRemoteAccess: false, getRemoteLockAccess: true },
    [[lock], [lock], [lock, noStart], [noStart]],
  ],
])("who may only %s machines can do nothing else, in list, cards and header", (_name, rights, switches) => {
  expect(switchesIn(thing, rights)).toEqual(switches);
});

test.each([
  ["1", "Running"],
  ["0", "Stopped"],
  ["", "Stopped"],
  // Pages with things of all kinds call it as they call other things.
  ["2", /^(Not Connected|Offline)$/],
])("who may not start a machine of state %j reads how it is", (isRunning, state) => {
  const rights = { getRemoteAccess: false, getRemoteLockAccess: false };
  for (const Place of [InList, OnCard, InHeader, OnGeneratorCard]) {
    const { unmount } = render(<Place isRunning={isRunning} isLocked="0" rights={rights} />);
    expect(screen.getByText(state, { selector: "span" })).toBeTruthy();
    unmount();
  }
});

test.each([
  ["1", "Moving"],
  ["0", "Stopped"],
  ["2", "Offline"],
])("a vehicle of state %j has no switch, and its card says %s", (isRunning, state) => {
  const vehicles: ThingCategory = { id: 67, name: "Vehicle", status_options: ["Moving", "Stopped"] };
  const { container } = render(<OnCard isRunning={isRunning} kind={vehicles} />);
  expect(container.textContent).toBe(state);
});

test.each([
  [
    "started",
    "is_start_stop_control_enabled",
    ["DG Status: Unlocked", "Remote ON/OFF access not available, not usable"],
  ],
  [
    "locked",
    "is_lock_unlock_control_enabled",
    ["Remote Lock/Unlock access not available, not usable", "DG Status: Stopped"],
  ],
])("a machine that can't be %s from afar says so, in list, cards and header", (_name, control, switches) => {
  const thing_details = { ...thing.thing_details, [control]: "disable" };
  // The generator's card has no lock.
  expect(switchesIn({ ...thing, thing_details })).toEqual([switches, switches, switches, switches.slice(1)]);
});

test("while somebody starts a machine its switch says so everywhere, and nobody starts it twice", () => {
  const commands = { ...thing.commands, dg_start: { status: "in_process" } as const };
  const busy = "Loading..., not usable";
  expect(switchesIn({ ...thing, commands })).toEqual([[lock, busy], [lock, busy], [lock, busy], [busy]]);
});

test("a machine can't be locked from afar unless it is set up for manual operation, and its lock says so", () => {
  const thing_details = { ...thing.thing_details, operation_mode: "auto" as const };
  const manualOnly =
    "DG Operation Mode must be configured as manual for the Lock-Unlock feature to be available, not usable";
  expect(switchesIn({ ...thing, thing_details })).toEqual([
    [manualOnly, start],
    [manualOnly, start],
    [manualOnly, start],
    [start],
  ]);
});

test("an order's page locks its machine in a way of its own, as long as the order goes on", () => {
  const lockOfOrder = vi.fn();
  const lockIn = (rent_status: string) => (
    <LockSwitch
      {...context}
      thing_id={7}
      thing_name="Mill"
      client_id={51}
      dgStatus="0"
      thingCommandStatus={thing.commands}
      dg_lock_status="0"
      operation_mode="manual"
      isLockControlEnabled
      getRemoteLockAccess
      rent_status={rent_status}
      triggerCommand={lockOfOrder}
    />
  );
  ask.mockClear();
  const { rerender } = render(lockIn("completed"));
  expect(screen.getByRole("switch").ariaDisabled).toBe("true");
  rerender(lockIn("ongoing"));
  fireEvent.click(screen.getByLabelText(lock));
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  fireEvent.click(screen.getByText("Apply Changes"));
  expect([lockOfOrder.mock.calls.length, ask.mock.calls]).toEqual([1, []]);
});

test.each([
  ["started", { show_lock: false }, start],
  ["locked", { show_switch: false }, lock],
])("machines of a kind that can only be %s have that switch alone", (_name, shown, name) => {
  render(<OnCard isRunning="0" isLocked="0" kind={{ ...sets, ...shown }} />);
  expect(screen.getAllByRole("switch").map(({ ariaLabel }) => ariaLabel)).toEqual([name]);
});

test("a mechanical machine has no switch at all: nothing in it takes a command", () => {
  const thing_details = { ...thing.thing_details, dg_parameter_type: "mechanical" as const };
  expect(switchesIn({ ...thing, thing_details })).toEqual([[], [], [], []]);
});
