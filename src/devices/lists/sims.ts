import type { SimDetail } from "@/data/records";

export type SimSlot = 1 | 2;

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

/** As they are saved: without blanks around what was typed. */
export const tidySims = (sims: readonly SimDetail[], stored: readonly SimDetail[] = []): SimDetail[] =>
  sims.map((sim) =>
    stored.includes(sim) ? sim : { ...sim, serial_no: sim.serial_no?.trim(), operator: sim.operator?.trim() },
  );

/** A new list in which one field of one slot differs. No entry is ever dropped. */
export function withSimField(
  sims: readonly SimDetail[],
  slot: SimSlot,
  field: "serial_no" | "operator",
  value: string,
): SimDetail[] {
  const known = simIn(sims, slot);
  if (known) return sims.map((sim) => (sim === known ? { ...sim, [field]: value } : sim));
  const before = sims.length === 0 && slot === 2 ? [emptySim(1)] : sims;
  return [...before, { ...emptySim(slot), [field]: value }];
}
