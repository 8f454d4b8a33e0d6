import { fireEvent, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { NetworkReturn } from "./NetworkReturn";

// Alone in its file: an application starts only once.
test("a container that tells of its network as it starts has nothing tried again", () => {
  vi.useFakeTimers();
  const tryAgain = vi.fn();
  render(<NetworkReturn onReturn={tryAgain} />);
  fireEvent(window, new Event("online"));
  vi.runAllTimers();
  expect(tryAgain).not.toHaveBeenCalled();
});
