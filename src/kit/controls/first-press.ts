/** Milliseconds in which a press still means what lay there before. */
const SAME_PRESS = 500;

interface Press {
  detail: number;
  clientX: number;
  clientY: number;
  timeStamp: number;
}
const none: Press = { detail: 0, clientX: 0, clientY: 0, timeStamp: -SAME_PRESS };
let last = none;
/** The click itself doesn't tell in older web views. */
let isTouch = false;
/** Whether the press before this one was stopped: then this is no second half. */
let follows = { stopped: false, next: false };

/** Phones don't count taps, so the second half of a double one is known by its time and place. */
const isSecondHalf = (press: Press, first: Press) =>
  press.detail > 1 ||
  (isTouch &&
    press.timeStamp - first.timeStamp < SAME_PRESS &&
    Math.hypot(press.clientX - first.clientX, press.clientY - first.clientY) < 24);

/**
 * For a button whose place another takes with the press, or that must not do its work twice: the second half of a
 * double press does nothing.
 */
export const onFirstPress = (run: () => void) => (press: Press) => {
  const first = last;
  last = press;
  if (follows.stopped || !isSecondHalf(press, first)) run();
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
  const heed = (event: Event, places: string) => {
    const isStopped = event.timeStamp - asked.at <= SAME_PRESS && (event.target as Element).closest(places);
    if (isStopped) stop(event);
    return Boolean(isStopped);
  };
  const onKey = (event: KeyboardEvent) => {
    if (event.key !== "Enter" || event.target instanceof HTMLTextAreaElement) return;
    // A question's first field has the focus, and Enter may be the answer there.
    heed(event, ".ant-modal");
    if (event.repeat) stop(event);
  };
  let first = none;
  const onClick = (event: MouseEvent) => {
    follows = { stopped: follows.next, next: heed(event, asked.places) && asked.places !== answers };
    if (isSecondHalf(event, first) && (event.target as Element).matches(beside)) stop(event);
    first = event;
  };
  window.addEventListener("pointerdown", ({ pointerType }) => (isTouch = pointerType === "touch"), true);
  window.addEventListener("click", onClick, true);
  window.addEventListener("keydown", onKey, true);
}
