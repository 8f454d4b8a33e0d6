import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { RoundSwitch } from "./RoundSwitch";

test("a tooltip that a finger has touched open goes when the list is swiped", () => {
  render(
    <RoundSwitch
      className=""
      label="Stopped"
      hasTooltip
      isOn={false}
      isOffline={false}
      isBusy={false}
      isUsable={false}
      onSwitchChange={vi.fn<() => void>()}
    >
      DG
    </RoundSwitch>,
  );
  const button = screen.getByRole("switch");
  fireEvent.touchStart(button);
  expect(button.className).toContain("ant-tooltip-open");
  fireEvent(button, new Event("pointercancel", { bubbles: true }));
  expect(button.className).not.toContain("ant-tooltip-open");
});
