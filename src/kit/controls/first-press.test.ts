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

test.each(["mouse", "touch"])(
  "a double press by %s closes nothing that it has opened, a new one does",
  (pointerType) => {
    document.body.innerHTML = `<button></button><div class="ant-drawer-mask"></div>`;
    const [opener, mask] = document.body.children;
    const close = vi.fn();
    mask!.addEventListener("click", close);
    window.dispatchEvent(Object.assign(new Event("pointerdown"), { pointerType }));
    const press = (place: Element, timeStamp: number, detail = 1) => {
      const event = new MouseEvent("click", { detail, clientX: 10, clientY: 10, bubbles: true });
      place.dispatchEvent(Object.defineProperty(event, "timeStamp", { value: timeStamp }));
    };
    press(opener!, 5000);
    press(mask!, 5200, pointerType === "mouse" ? 2 : 1);
    expect(close).not.toHaveBeenCalled();
    press(mask!, 6000);
    expect(close).toHaveBeenCalledTimes(1);
  },
);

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
