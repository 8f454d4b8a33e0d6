import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { noChoices } from "../load";
import { DeviceChoice } from "./DeviceChoice";

test("a system template that hangs looks chosen only as long as the page is covered", async () => {
  vi.useFakeTimers();
  render(
    <ThemeProvider>
      <DeviceChoice
        systems={{}}
        choices={{ ...noChoices, systemTemplates: [{ id: 101, name: "Norval" }] }}
        isQuick
        isLoading={false}
        isSilenced={false}
        isLinked={false}
        edit_mode
        onDevice={noop}
        onSystemTemplates={() => new Promise(noop)}
      />
    </ThemeProvider>,
  );
  const select = screen.getByRole("combobox", { name: /^System Templates/ });
  const isChosen = () => select.closest(".ant-select")!.textContent.includes("Norval");
  fireEvent.mouseDown(select);
  fireEvent.click(screen.getByTitle("Norval"));
  expect(isChosen()).toBe(true);
  await act(() => vi.advanceTimersByTimeAsync(PATIENCE));
  expect(isChosen()).toBe(false);
});
