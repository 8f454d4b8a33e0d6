/** Milliseconds in which a press still means what lay there before. */
const SAME_PRESS = 500;

interface Press {
  detail: number;
  clientX: number;
  clientY: number;
  timeStamp: number;
}
let last: Press = { detail: 0, clientX: 0, clientY: 0, timeStamp: -SAME_PRESS };
/** The click itself doesn't tell in older web views. */
let isTouch = false;

/**
 * For a button whose place another takes with the press, or that must not do its work twice: the second half of a
 * double press does nothing. Phones don't count taps, so theirs is known by its time and place.
 */
export const onFirstPress = (run: () => void) => (press: Press) => {
  const isSecondTap =
    isTouch &&
    press.timeStamp - last.timeStamp < SAME_PRESS &&
    Math.hypot(press.clientX - last.clientX, press.clientY - last.clientY) < 24;
  last = press;
  if (press.detail < 2 && !isSecondTap) run();
};

/** Where questions have their answers. */
const answers = ".ant-modal-confirm-btns, .ant-modal-footer, .password-back";
/** When the last question could be seen, on the clock of events. */
let askedAt = -SAME_PRESS;
/** A busy phone shows it late, and is tapped again meanwhile. */
export function noteQuestion() {
  askedAt = Infinity;
  // The first frame draws it, and the second one begins when that is on the screen.
  requestAnimationFrame(() => requestAnimationFrame(() => (askedAt = performance.now())));
}

/**
 * The second half of a double press must not answer a question that has only just opened, however late a busy phone
 * gets to it. A key that is held down is one press, too.
 */
export function heedFirstPress() {
  const heed = (event: Event, places: string) => {
    if (event.timeStamp - askedAt > SAME_PRESS || !(event.target as Element).closest(places)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const onKey = (event: KeyboardEvent) => {
    if (event.key !== "Enter" || event.target instanceof HTMLTextAreaElement) return;
    // A question's first field has the focus, and Enter may be the answer there.
    heed(event, ".ant-modal");
    if (!event.repeat) return;
    event.preventDefault();
    event.stopPropagation();
  };
  window.addEventListener("pointerdown", ({ pointerType }) => (isTouch = pointerType === "touch"), true);
  window.addEventListener("click", (event) => heed(event, answers), true);
  window.addEventListener("keydown", onKey, true);
}
