import type { KeyboardEvent } from "react";

/**
 * For the buttons of a grid: arrow keys move between them, so that only the first one has to
 * be a tab stop. `steps` tells how many buttons further each key leads.
 */
export const arrowKeys =
  (grid: string, steps: Record<string, number>) => (event: KeyboardEvent<HTMLButtonElement>) => {
    const step = steps[event.key];
    if (!step) return;
    const button = event.currentTarget;
    const buttons = [...(button.closest(grid)?.querySelectorAll("button") ?? [])];
    buttons[buttons.indexOf(button) + step]?.focus();
    event.preventDefault();
  };
