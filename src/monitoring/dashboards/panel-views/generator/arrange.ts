import { RunStatus, type Thing } from "@/data/records";
import { matches } from "@/data/searching";

/** A machine with the state that its card shows. */
export interface Machine {
  thing: Thing;
  status: string;
}

/** Keys of the filter's entries, and the states that they stand for. */
const statesOf: Record<string, string[] | undefined> = {
  "0-0": [RunStatus.running],
  "0-1": [RunStatus.stopped, ""],
  "0-2": [RunStatus.notConnected],
};

/** Those that are looked for come first; the others stay at hand behind them. */
export function arrangeMachines(
  machines: readonly Machine[],
  search: string,
  selectedOption: readonly string[],
) {
  const states = selectedOption.flatMap((key) => statesOf[key] ?? []);
  const isChosen = ({ status }: Machine) => selectedOption.length === 0 || states.includes(status);
  const named = machines.filter(({ thing }) => matches(thing.name, search));
  return {
    found: named.filter(isChosen),
    others: [
      ...named.filter((machine) => !isChosen(machine)),
      ...machines.filter(({ thing }) => !matches(thing.name, search)),
    ],
  };
}
