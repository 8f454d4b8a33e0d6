import { expect, test } from "vitest";
import { ChoiceMemory } from "./ChoiceMemory";

interface Draft {
  category?: number;
  partner?: number;
  things: number[];
  name: string;
}

/** Another category has no partner yet, and another partner no things. */
const form = () => {
  const memory = new ChoiceMemory<Draft>(["category", "partner"], ["things"]);
  const cleared = ({ category, partner }: Partial<Draft>) =>
    category ? { partner: undefined, things: [] } : partner ? { things: [] } : {};
  return (draft: Draft, ...choices: Partial<Draft>[]) =>
    choices.reduce<Draft>(
      (now, choice) => memory.recall(now, { ...now, ...cleared(choice), ...choice }),
      draft,
    );
};

const first: Draft = { category: 1, partner: 5, things: [8, 9], name: "A" };

test.each<[string, Partial<Draft>[], Draft]>([
  ["a choice and back", [{ partner: 6 }, { partner: 5 }], first],
  ["two choices and back", [{ category: 2 }, { partner: 6 }, { category: 3 }, { category: 1 }], first],
  [
    "a choice above one that was changed",
    [{ partner: 6 }, { category: 2 }, { category: 1 }, { partner: 5 }],
    first,
  ],
  ["a choice that was never made", [{ category: 2 }, { partner: 5 }], { ...first, category: 2, things: [] }],
  ["what was changed meanwhile", [{ category: 2 }, { name: "B" }, { category: 1 }], { ...first, name: "B" }],
  ["what is changed after all", [{ partner: 6 }, { partner: 5 }, { things: [] }], { ...first, things: [] }],
])("%s", (_, choices, expected) => expect(form()(first, ...choices)).toEqual(expected));

test("what was absent before is emptied again", () => {
  const [before, tried] = [
    { category: 1, things: [] },
    { category: 2, partner: 6, things: [] },
  ] as const;
  const memory = new ChoiceMemory<{ category: number; partner?: number }>(["category"], ["partner"]);
  memory.recall(before, tried);
  expect(memory.recall(tried, { ...tried, category: 1 }).partner).toBeUndefined();
});
