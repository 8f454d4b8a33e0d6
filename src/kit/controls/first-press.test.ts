import { expect, test, vi } from "vitest";
import { heedFirstPress, noteQuestion, onFirstPress } from "./first-press";

heedFirstPress();

test("a button that acts on the first press passes over the second half, also of a tap", () => {
  const run = vi.fn();
  const pressAt = (timeStamp: number, clientY = 10) =>
    onFirstPress(run)({ detail: 1, clientX: 10, clientY, timeStamp });
  window.dispatchEvent(Object.assign(new Event("pointerdown"), { pointerType: "touch" }));
  pressAt(1000);
  pressAt(1250);
  expect(run).toHaveBeenCalledTimes(1);
  pressAt(1400, 80);
  pressAt(2000, 80);
  expect(run).toHaveBeenCalledTimes(3);
});

test("the Enter that has opened a question doesn't answer it in its field", async () => {
  document.body.innerHTML = `<div class="ant-modal"><input /></div>`;
  const field = document.querySelector("input")!;
  const answer = vi.fn();
  field.addEventListener("keydown", answer);
  const press = (after: number, repeat = false) => {
    const event = new KeyboardEvent("keydown", { key: "Enter", repeat, bubbles: true });
    field.dispatchEvent(Object.defineProperty(event, "timeStamp", { value: seen + after }));
  };
  let seen = performance.now();
  noteQuestion();
  // The screen shows nothing yet.
  press(900);
  await vi.waitFor(() => {
    seen = performance.now();
    press(900);
    expect(answer).toHaveBeenCalled();
  });
  answer.mockClear();
  press(-50);
  press(150);
  press(900, true);
  expect(answer).not.toHaveBeenCalled();
  press(900);
  expect(answer).toHaveBeenCalledTimes(1);
});
