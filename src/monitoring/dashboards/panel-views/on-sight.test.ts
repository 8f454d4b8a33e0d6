import { afterEach, expect, test, vi } from "vitest";
import { OnSight } from "./on-sight";

afterEach(() => void vi.useRealTimers());

test("what was asked about a machine before it stopped doesn't replace what is known since", async () => {
  vi.useFakeTimers();
  const answer: ((runs: number) => void)[] = [];
  const question = () => new Promise<{ runs: number }>((resolve) => answer.push((runs) => resolve({ runs })));
  const onAnswers = vi.fn<(answers: object) => void>();
  const sight = new OnSight<{ runs: number }>(() => [question()], onAnswers);
  for (const condition of ["running", "running", "stopped"]) sight.ask(7, condition);
  expect(answer).toHaveLength(2);
  for (const asked of [1, 0]) {
    answer[asked]!(asked);
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(onAnswers.mock.lastCall).toEqual([{ 7: { runs: 1 } }]);
});
