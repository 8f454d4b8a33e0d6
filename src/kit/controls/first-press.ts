/** Milliseconds in which a press still means what lay there before. */
const SAME_PRESS = 500;

/** The click itself doesn't tell in older web views. */
let isTouch = false;
/** What the next press may be the second half of. */
let first: MouseEvent | undefined;
let isSecondHalf = false;

/**
 * Phones don't count taps, so the second half of a double one is known by its time and place. All presses of keys
 * have one place, and count as none.
 */
const isOneWith = (before: MouseEvent, press: MouseEvent) =>
  press.detail > 1 ||
  (isTouch &&
    press.detail > 0 &&
    press.timeStamp - before.timeStamp < SAME_PRESS &&
    Math.hypot(press.clientX - before.clientX, press.clientY - before.clientY) < 24);

/**
 * For a button whose place another takes with the press, or that must not do its work twice: the second half of a
 * double press does nothing.
 */
export const onFirstPress = (run: () => void) => () => {
  if (!isSecondHalf) run();
};

/** Where questions have their answers. */
const answers = ".ant-modal-confirm-btns, .ant-modal-footer, .password-back";
/** A press there closes what lies over the page. */
const beside = ".ant-modal-wrap, .ant-drawer-mask, .ant-image-preview-mask";
/** Where the last question is answered, and when it could be seen, on the clock of events. */
let asked = { places: answers, at: -SAME_PRESS };
/** A busy phone shows it late, and is tapped again meanwhile. */
export function noteQuestion(places = answers) {
  const question = (asked = { places, at: Infinity });
  // The first frame draws it, and the second one begins when that is on the screen.
  requestAnimationFrame(() => requestAnimationFrame(() => (question.at = performance.now())));
}

/**
 * The second half of a double press must not answer a question that has only just opened, however late a busy phone
 * gets to it, nor close what the first half has opened. A key that is held down is one press, too.
 */
export function heedFirstPress() {
  const stop = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  const isTooEarly = (event: Event, places: string) =>
    event.timeStamp - asked.at <= SAME_PRESS && (event.target as Element).closest(places) !== null;
  const onKey = (event: KeyboardEvent) => {
    if (event.key !== "Enter" || event.target instanceof HTMLTextAreaElement) return;
    // A question's first field has the focus, and Enter may be the answer there.
    if (event.repeat || isTooEarly(event, ".ant-modal")) stop(event);
  };
  const onClick = (event: MouseEvent) => {
    isSecondHalf = first !== undefined && isOneWith(first, event);
    const isUnheard = isTooEarly(event, asked.places);
    // The first half has answered a question, and closed it: what lay below was not meant.
    const answered = isSecondHalf && (first!.target as Element);
    const isLeftOver = answered && !answered.isConnected && answered.closest(answers) !== null;
    if (isUnheard || isLeftOver || (isSecondHalf && (event.target as Element).matches(beside))) stop(event);
    // Whoever goes on pressing after a press that came too early is heard.
    first = isUnheard && !isSecondHalf ? undefined : event;
  };
  window.addEventListener("pointerdown", ({ pointerType }) => (isTouch = pointerType === "touch"), true);
  window.addEventListener("click", onClick, true);
  window.addEventListener("keydown", onKey, true);
}
