import { isEqual } from "es-toolkit";

/** For choices that empty others, or fill them anew: whoever goes back on one finds those as they were. */
export class ChoiceMemory<Draft extends object> {
  private readonly left = new Map<string, Partial<Draft>>();

  /** Each of the `deciding` fields decides what those after it can hold, and all of them what the `others` can. */
  constructor(
    private readonly deciding: readonly (keyof Draft)[],
    private readonly others: readonly (keyof Draft)[],
  ) {}

  /** The draft after a choice, with what stood there when the same was chosen before. */
  recall(before: Draft, after: Draft): Draft {
    const place = this.deciding.findIndex((name) => !isEqual(before[name], after[name]));
    if (place < 0) return after;
    const chosen = this.deciding.slice(0, place + 1);
    const decided = [...this.deciding.slice(place + 1), ...this.others];
    const keyOf = (draft: Draft) => JSON.stringify(chosen.map((name) => draft[name]));
    // Also what was absent: a component's state would keep what stands there now.
    const left = Object.fromEntries(decided.map((name) => [name, before[name]]));
    this.left.set(keyOf(before), left as Partial<Draft>);
    return { ...after, ...this.left.get(keyOf(after)) };
  }
}
