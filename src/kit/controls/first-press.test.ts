import { beforeEach, expect, test, vi } from "vitest";
import { heedFirstPress, noteQuestion, onFirstPress } from "./first-press";

heedFirstPress();

/** Presses of the mouse are counted by the browser, those of a finger are not. */
function pressAt(place: Element, timeStamp: number, { count = 1, clientY = 10 } = {}) {
  const event = new MouseEvent("click", { detail: count, clientX: 10, clientY, bubbles: true });
  place.dispatchEvent(Object.defineProperty(event, "timeStamp", { value: timeStamp }));
}

// Elsewhere, so that no test begins with the second half of the last one's press.
beforeEach(() => pressAt(document.body, 0, { clientY: 900 }));

function showPage(pointerType: string, page: string) {
  document.body.innerHTML = page;
  window.dispatchEvent(Object.assign(new Event("pointerdown"), { pointerType }));
  return [...document.body.children] as HTMLElement[];
}

test("a button that acts on the first press passes over the second half, also of a tap", () => {
  const [button] = showPage("touch", "<button></button>");
  const run = vi.fn();
  button!.onclick = onFirstPress(run);
  pressAt(button!, 1000);
  pressAt(button!, 1250);
  expect(run).toHaveBeenCalledTimes(1);
  pressAt(button!, 1400, { clientY: 80 });
  pressAt(button!, 2000, { clientY: 80 });
  expect(run).toHaveBeenCalledTimes(3);
});

test("on a tablet with a keyboard, Enter may follow another key at once", () => {
  const [choice, save] = showPage("touch", "<button></button><button></button>");
  const run = vi.fn();
  save!.onclick = onFirstPress(run);
  pressAt(choice!, 3000, { count: 0 });
  pressAt(save!, 3100, { count: 0 });
  expect(run).toHaveBeenCalledTimes(1);
});

test.each(["mouse", "touch"])(
  "a double press by %s closes nothing that it has opened, a new one does",
  (pointerType) => {
    const [opener, mask] = showPage(pointerType, `<button></button><div class="ant-drawer-mask"></div>`);
    const close = (mask!.onclick = vi.fn());
    pressAt(opener!, 5000);
    pressAt(mask!, 5200, { count: pointerType === "mouse" ? 2 : 1 });
    expect(close).not.toHaveBeenCalled();
    pressAt(mask!, 6000);
    expect(close).toHaveBeenCalledTimes(1);
  },
);

test.each([
  ["mouse", "elsewhere", 1],
  ["touch", "elsewhere", 1],
  ["mouse", "the same place", 0],
  ["touch", "the same place", 0],
])("whoever presses a new form by %s too early, and goes on, is heard from %s: %d", async (...row) => {
  const [pointerType, from, times] = row;
  const [opener, save] = showPage(pointerType, `<button></button><button class="save"></button>`);
  const run = vi.fn();
  save!.onclick = onFirstPress(run);
  noteQuestion(".save");
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
  const seen = performance.now();
  const isElsewhere = from === "elsewhere";
  pressAt(opener!, seen, { clientY: isElsewhere ? 80 : 10 });
  for (const [index, after] of [300, 700, 900].entries())
    pressAt(save!, seen + after, { count: pointerType === "touch" ? 1 : index + (isElsewhere ? 1 : 2) });
  expect(run).toHaveBeenCalledTimes(times);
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

test.each(["mouse", "touch"])(
  "a double press by %s on an answer presses nothing that lay below the question",
  (pointerType) => {
    const [question, below] = showPage(
      pointerType,
      `<div class="password-back"><button></button></div><button></button>`,
    );
    const press = (below!.onclick = vi.fn());
    const answer = question!.firstElementChild as HTMLElement;
    answer.onclick = () => question!.remove();
    // Long after the last question.
    const now = performance.now() + 9000;
    pressAt(answer, now);
    pressAt(below!, now + 130, { count: pointerType === "mouse" ? 2 : 1 });
    expect(press).not.toHaveBeenCalled();
    pressAt(below!, now + 900);
    expect(press).toHaveBeenCalledTimes(1);
  },
);
