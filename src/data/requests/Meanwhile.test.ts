import { expect, test } from "vitest";
import { Meanwhile } from "./Meanwhile";

const add = (list: string[], message: string) => [...list, message];

test("an answer gets what was heard since its own question, and nothing older", async () => {
  const meanwhile = new Meanwhile<string>();
  const answers: ((list: string[]) => void)[] = [];
  const ask = () => meanwhile.ask(new Promise<string[]>((answer) => answers.push(answer)), add);
  meanwhile.hear("before");
  const first = ask();
  meanwhile.hear("a");
  const second = ask();
  answers[0]!(["first"]);
  expect(await first).toEqual({ kind: "done", reply: ["first", "a"] });
  // The earlier answer ends nothing for the later question.
  meanwhile.hear("b");
  expect(meanwhile.isAsking).toBe(true);
  answers[1]!(["second"]);
  expect(await second).toEqual({ kind: "done", reply: ["second", "b"] });
  expect(meanwhile.isAsking).toBe(false);
});
