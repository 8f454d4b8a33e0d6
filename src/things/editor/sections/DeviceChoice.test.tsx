import type { ComponentProps } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import type { ThingInfo } from "@/data/records";
import { choose, chosenIn, offered, takeOut } from "@/kit/fake-user";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { newSystem } from "../../shared/systems";
import { noChoices } from "../load";
import { DeviceChoice } from "./DeviceChoice";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const choice = (given: Partial<ComponentProps<typeof DeviceChoice>>) => (
  <ThemeProvider>
    <DeviceChoice
      systems={{}}
      choices={noChoices}
      isQuick
      isLoading={false}
      isSilenced={false}
      isLinked={false}
      edit_mode
      onDevice={noop}
      onSystemTemplates={() => new Promise(noop)}
      {...given}
    />
  </ThemeProvider>
);

test("a code is scanned once the devices are there, among which it is looked up", async () => {
  const scanner = { prepare: vi.fn((done) => done(null)), show: noop, scan: vi.fn(), destroy: noop };
  vi.stubGlobal("QRScanner", scanner);
  const onDevice = vi.fn();
  const scan = () => fireEvent.click(screen.getByRole("button", { name: /Scan QR Code/ }));
  const { rerender } = render(choice({ onDevice, isLoading: true }));
  scan();
  // They stay while the lists are loaded again.
  const choices = { ...noChoices, unassigned: [{ id: 7, qr_code: "KQ7" }] };
  rerender(choice({ onDevice, isLoading: true, choices }));
  scan();
  await act(async () => scanner.scan.mock.calls[0]![0](null, "KQ7 "));
  expect(onDevice).toHaveBeenCalledWith(7);
  scan();
  await act(async () => scanner.scan.mock.lastCall![0](null, "KQ8"));
  await screen.findByText("No device KQ8 is available for this asset");
  expect(onDevice).toHaveBeenCalledOnce();
});

test("a system template that hangs looks chosen only as long as the page is covered", async () => {
  vi.useFakeTimers();
  render(choice({ choices: { ...noChoices, systemTemplates: [{ id: 101, name: "Norval" }] } }));
  await choose(/^System Templates/, "Norval");
  expect(chosenIn(/^System Templates/)).toBe("Norval");
  await act(() => vi.advanceTimersByTimeAsync(PATIENCE));
  expect(chosenIn(/^System Templates/)).not.toBe("Norval");
});

test.each([
  ["in the quick view", { isQuick: true, systems: {} }, ["Norval"]],
  [
    "in the quick view, set up by hand",
    { isQuick: true, systems: { 1: newSystem(18) } },
    ["Custom", "Norval"],
  ],
  ["in the detailed view", { isQuick: false, systems: {} }, ["Custom", "Norval"]],
])("%s a device is offered the systems that can be set up there", (_, given, names) => {
  const choices = { ...noChoices, systemTemplates: [{ id: 101, name: "Norval" }] };
  render(choice({ ...given, choices }));
  fireEvent.mouseDown(screen.getByLabelText(/^System Templates/, { selector: "input" }));
  expect(offered()).toEqual(names);
});

test("a thing's further devices are named, and not offered in place of its first, which can be taken off", async () => {
  const [first, second, other, free] = [5, 6, 7, 8].map((id) => ({ id, qr_code: `KQ${id}` }));
  const configurations = [{ source_id: 5 }, { source_id: 6 }];
  // Its customer no longer has the first one, which only the thing itself names.
  const stored = { configurations, devices: [first!, second!] } as ThingInfo;
  const choices = { ...noChoices, assigned: [second!, other!], unassigned: [free!] };
  const onDevice = vi.fn<(id?: number) => void>();
  render(choice({ stored, device: 5, choices, onDevice }));
  await choose(/^Device/, "KQ8");
  expect(offered()).toEqual(["KQ5", "KQ7", "KQ8"]);
  screen.getByText("Also fitted, and kept as configured: KQ6");
  await takeOut(/^Device/);
  expect(onDevice.mock.calls).toEqual([[8], [undefined]]);
});
