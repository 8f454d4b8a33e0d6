/** For a button whose row goes with the press: the second half of a double click would hit the next row's. */
export const onFirstPress =
  (run: () => void) =>
  ({ detail }: { detail: number }) => {
    if (detail < 2) run();
  };

/** A key that is held down is one press, also where that press has opened a question with buttons of its own. */
export const heedFirstPressOfKeys = () =>
  window.addEventListener(
    "keydown",
    (event) => {
      if (event.repeat && event.key === "Enter" && event.target instanceof HTMLButtonElement)
        event.preventDefault();
    },
    true,
  );
