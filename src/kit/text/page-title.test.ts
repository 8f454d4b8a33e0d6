import { expect, test } from "vitest";
import { showTitle } from "./page-title";

test("a page around others gives its title back before them, and what was set since stays", () => {
  document.title = "KELVRA";
  const leaveHub = showTitle("Views");
  const leavePage = showTitle("Trip View");
  leaveHub();
  expect(document.title).toBe("Trip View");
  leavePage();
  expect(document.title).toBe("KELVRA");

  const leave = showTitle("Views");
  document.title = "Zip";
  leave();
  expect(document.title).toBe("Zip");
});
