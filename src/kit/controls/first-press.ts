/** For a button whose row goes with the press: the second half of a double click would hit the next row's. */
export const onFirstPress =
  (run: () => void) =>
  ({ detail }: { detail: number }) => {
    if (detail < 2) run();
  };
