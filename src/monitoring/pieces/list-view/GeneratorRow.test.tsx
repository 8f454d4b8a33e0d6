import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import { type Thing, type ThingAttributes, ThingCategoryId } from "@/data/records";
import { setUserZone } from "@/data/time";
import { textOf } from "../text-of";
import { GeneratorRow } from "./GeneratorRow";
import { listRowsOf, rowsShown } from "./list-rows";

const { compressor, fuelTank, generator } = ThingCategoryId;
const remote = { is_start_stop_control_enabled: "enable" };

test.each<[string, number, ThingAttributes]>([
  ["Stopped", compressor, {}],
  ["switches", compressor, remote],
  ["switches", compressor, { is_lock_unlock_control_enabled: "enable" }],
  ["Stopped", generator, { ...remote, dg_parameter_type: "mechanical" }],
  ["switches", generator, {}],
])("the list shows %s for a machine of kind %i with %j", (shown, category, thing_details) => {
  const thing = { id: 7, name: "Machine 7", category, thing_details } as Thing;
  const [row] = listRowsOf([7], [thing], [{ thing_id: 7, time: 0, data: {} }], () => "0");
  const user = { client_id: 1, application_id: 16, user_preferences: {}, getRemoteAccess: true };
  render(<GeneratorRow {...user} row={row!} isTank={false} isChosen={false} onChoose={noop} />);
  expect(screen.queryAllByRole("switch")).toHaveLength(shown === "switches" ? 1 : 0);
  expect(screen.queryAllByText("Stopped", { selector: "span" })).toHaveLength(shown === "Stopped" ? 1 : 0);
});

test("a machine's new name and the state of its switch show in the list while it sends nothing, and its next message at once", () => {
  setUserZone("UTC");
  const latest = { thing_id: 7, time: 0, data: {} };
  const allowed = { status: "allowed" } as const;
  const listed = (name: string, thing_details: ThingAttributes, commands: Thing["commands"]) => {
    const thing = { id: 7, name, category: generator, thing_details, commands };
    const [row] = listRowsOf([7], [thing], [latest], () => "0");
    const user = { client_id: 1, application_id: 16, user_preferences: {}, getRemoteAccess: true };
    return <GeneratorRow {...user} row={row!} isTank={false} isChosen={false} onChoose={noop} />;
  };
  const { rerender } = render(listed("Mill", remote, { dg_start: allowed }));
  const told = () => [screen.getByRole("strong").textContent, screen.getByRole("switch").ariaLabel];
  expect(told()).toEqual(["Mill", "DG Status: Stopped"]);
  rerender(listed("Mill", remote, { dg_start: { status: "in_process" } }));
  expect(told()).toEqual(["Mill", "Loading..."]);
  rerender(listed("Old Mill", {}, { dg_start: allowed }));
  expect(told()).toEqual(["Old Mill", "Remote ON/OFF access not available"]);
  expect(screen.getByText("Data Never Received")).toBeTruthy();
  // Messages are written into the same row.
  Object.assign(latest, { time, data: { is_moving: 1 } });
  rerender(listed("Old Mill", {}, { dg_start: allowed }));
  expect(textOf(screen.getAllByRole("button")[0]!)).toBe("Stopped Old Mill 10 Mar 2026, 14:05");
  expect(screen.getByLabelText("Moving")).toBeTruthy();
});

const time = Date.parse("2026-03-10T14:05Z") / 1000;

const heard = "10 Mar 2026, 02:05 PM";

test.each([
  ["a generator", generator, time, {}, "1", "Running Mill (125 KVA)", heard, false],
  ["one on a lorry", generator, time, { is_moving: 1 }, "0", "Stopped Mill (125 KVA)", heard, true],
  [
    "one on a lorry that stands",
    generator,
    time,
    { is_moving: "0" },
    "0",
    "Stopped Mill (125 KVA)",
    heard,
    false,
  ],
  [
    "one that fell silent on a lorry",
    generator,
    time,
    { is_moving: 1 },
    "2",
    "Not Connected Mill (125 KVA)",
    heard,
    false,
  ],
  [
    "one that never reported",
    generator,
    0,
    {},
    "2",
    "Not Connected Mill (125 KVA)",
    "Data Never Received",
    false,
  ],
  ["a tank", fuelTank, time, {}, "1", "Connected Mill", heard, false],
])("the line of %s tells how it is now", (_name, category, at, data, status, machine, when, isMoving) => {
  setUserZone("UTC");
  // Its own state is that of when the list was asked for.
  const listed = { id: 7, name: "Mill", category, status: "offline", address: "Karjat" };
  const thing = { ...listed, thing_details: { kva: "125" } } as Thing;
  const [row] = listRowsOf([7], [thing], [{ thing_id: 7, time: at, data }], () => status);
  const user = { client_id: 1, application_id: 16, getRemoteAccess: true };
  render(
    <GeneratorRow
      {...user}
      user_preferences={{ time_format: "12_hr" }}
      row={row!}
      isTank={category === fuelTank}
      isChosen={false}
      onChoose={noop}
    />,
  );
  expect(textOf(screen.getByTitle("Mill"))).toBe(machine);
  expect(screen.getByTitle("Latest Time").textContent).toContain(when);
  expect(screen.getByTitle("Karjat")).toBeTruthy();
  expect(screen.queryAllByLabelText("Moving")).toHaveLength(Number(isMoving));
});

test("machines on a lorry stand first, unless they are lost, and the others by their names", () => {
  const names = ["Mill", "Dock 2", "Dock 10", "Pump", "Quay"];
  const things = names.map((name, id) => ({ id, name, category: generator }));
  const rows = things.map(({ id }) => ({ thing_id: id, time: 1, data: { is_moving: Number(id > 2) } }));
  const listed = listRowsOf([0, 1, 2, 3, 4], things, rows, ({ thing_id }) => (thing_id === 3 ? "2" : "0"));
  const shown = (search: string) => rowsShown(listed, search).map(({ name }) => name);
  expect(shown("")).toEqual(["Quay", "Dock 10", "Dock 2", "Mill", "Pump"]);
  expect(shown("DOCK")).toEqual(["Dock 10", "Dock 2"]);
});
