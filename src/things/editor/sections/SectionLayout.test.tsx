import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { press } from "@/kit/fake-user";
import { SectionLayout } from "./SectionLayout";

afterEach(() => vi.unstubAllGlobals());

test("beside the sections stands how far each is filled in, and a press leads to one", async () => {
  let tell: (entries: object[]) => void = () => {};
  vi.stubGlobal(
    "IntersectionObserver",
    class {
      observe = () => {};
      disconnect = () => {};
      constructor(seen: typeof tell) {
        tell = seen;
      }
    },
  );
  const reached = vi.fn<(section: string | null) => void>();
  Element.prototype.scrollIntoView = function () {
    reached(this.getAttribute("data-section"));
  };
  const scores = { basic: 2, device_config: 1, location: 0 } as Record<string, number | undefined>;
  render(
    <SectionLayout
      sections={["basic", "device_config", "location", "advanced"]}
      scoreOf={(key) => scores[key]}
      panelOf={(key) => `Fields of ${key}`}
    />,
  );
  const entries = () =>
    [...document.querySelectorAll("nav button[title]")].map((entry) =>
      [
        entry.textContent,
        entry.querySelector("[aria-label]")?.getAttribute("aria-label"),
        entry.ariaCurrent === "true" && "in sight",
      ]
        .filter(Boolean)
        .join(", "),
    );
  expect(entries()).toEqual(["1, in sight", "2", "3", "4"]);
  await press("Configurations");
  expect(entries()).toEqual([
    "Basic Details *, Complete, in sight",
    "Device Config, Partly filled",
    "Location & Address, Not started",
    "Advanced Options",
  ]);
  const target = document.querySelector('[data-section="device_config"]');
  await act(async () => tell([{ isIntersecting: true, target }]));
  expect(entries()[1]).toBe("Device Config, Partly filled, in sight");
  fireEvent.click(screen.getByTitle("Location & Address"));
  expect(reached.mock.calls).toEqual([["location"]]);
  expect(entries()[2]).toBe("Location & Address, Not started, in sight");
});
