/** For a button that makes room for another one: the second half of a double click would hit that. */
export const onFirstPress =
  (run: () => void) =>
  ({ detail }: { detail: number }) => {
    if (detail < 2) run();
  };

/** Milliseconds in which a press still means what lay there before a question came up. */
const SAME_PRESS = 500;
/** Where questions have their answers. */
const answers = ".ant-modal-confirm-btns, .ant-modal-footer, .password-back";
/** When the last question came up, on the clock of events. */
let askedAt = -SAME_PRESS;
export const noteQuestion = () => void (askedAt = performance.now());

/**
 * The second half of a double press must not answer a question that has only just opened, however late a busy phone
 * gets to it. A key that is held down is one press, too.
 */
export function heedFirstPress() {
  const onClick = (event: MouseEvent) => {
    if (event.timeStamp - askedAt > SAME_PRESS || !(event.target as Element).closest(answers)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const onKey = (event: KeyboardEvent) => {
    if (event.repeat && event.key === "Enter" && event.target instanceof HTMLButtonElement)
      event.preventDefault();
  };
  window.addEventListener("click", onClick, true);
  window.addEventListener("keydown", onKey, true);
}
