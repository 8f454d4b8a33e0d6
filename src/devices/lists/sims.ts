import { isEqual, pick } from "es-toolkit";
import type { Device, SimDetail } from "@/data/records";

export const simSlots = [1, 2] as const;
export type SimSlot = (typeof simSlots)[number];

export type SimField = "serial_no" | "operator";

/** An entry that names no slot stands for its place in the list. */
export function simIn(sims: readonly SimDetail[], slot: SimSlot): SimDetail | undefined {
  const atPlace = sims[slot - 1];
  return sims.find(({ sim_slot }) => Number(sim_slot) === slot) ?? (atPlace?.sim_slot ? undefined : atPlace);
}

export function simLines(sims: readonly SimDetail[] = []): string[] {
  const lineOf = (slot: SimSlot) => {
    const sim = simIn(sims, slot);
    return sim?.serial_no ? `SIM${slot} : ${sim.serial_no} (${sim.operator || "NA"})` : undefined;
  };
  const second = lineOf(2);
  return [lineOf(1) ?? "NA", ...(second ? [second] : [])];
}

const emptySim = (sim_slot: SimSlot): SimDetail => ({ serial_no: "", operator: "", sim_slot });

/** What the form of a device's SIM cards holds. */
export type SimDraft = Record<SimSlot, Pick<SimDetail, SimField>>;

const fieldsIn = (sims: readonly SimDetail[], slot: SimSlot) =>
  pick(simIn(sims, slot) ?? {}, ["serial_no", "operator"]);

export const simDraftOf = ({ sim_details = [] }: Device): SimDraft => ({
  1: fieldsIn(sim_details, 1),
  2: fieldsIn(sim_details, 2),
});

/** The stored cards with what the form says of them. None is ever dropped. */
export const simsOf = (draft: SimDraft, { sim_details = [] }: Device) =>
  simSlots.reduce((sims, slot) => {
    if (isEqual(fieldsIn(sims, slot), draft[slot])) return sims;
    const known = simIn(sims, slot);
    if (known) return sims.map((sim) => (sim === known ? { ...sim, ...draft[slot] } : sim));
    const before = sims.length === 0 && slot === 2 ? [emptySim(1)] : sims;
    return [...before, { ...emptySim(slot), ...draft[slot] }];
  }, sim_details);
