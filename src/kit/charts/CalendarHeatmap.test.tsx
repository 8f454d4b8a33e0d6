import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { CalendarHeatmap } from "./CalendarHeatmap";

const at = (time: string) => Date.parse(`${time}+05:30`) / 1000;

test("a calendar is turned month by month within its range, and a pressed day hands over its value", () => {
  setUserZone("Asia/Kolkata");
  const onDateClick = vi.fn();
  const { container } = render(
    <CalendarHeatmap
      startDate={at("2026-01-20T00:00")}
      endDate={at("2026-04-15T23:59")}
      showMonth={2}
      data={[
        { time: at("2026-02-03T17:45"), value: "97.50" },
        { time: at("2026-02-04T00:00"), value: "0.00" },
        { time: at("2026-02-05T00:00"), value: "NA" },
      ]}
      colors={[
        { value: 60, color: "orange" },
        { value: 100, color: "green", text: "All data" },
      ]}
      legendStyle="default"
      onDateClick={onDateClick}
    />,
  );
  const months = () => [...container.querySelectorAll(".heatmap-month-name")].map((name) => name.textContent);
  const turn = (name: string) => fireEvent.click(screen.getByLabelText(name));
  expect(container.querySelector(".legend")!.textContent).toBe("60All data");
  turn("Earlier");
  expect(months()).toEqual(["Jan", "Feb"]);
  turn("Later");
  turn("Later");
  turn("Later");
  expect(months()).toEqual(["Mar", "Apr"]);
  turn("Earlier");
  expect(months()).toEqual(["Feb", "Mar"]);
  turn("Earlier");
  fireEvent.click(screen.getByLabelText("03 Feb 2026: 97.5"));
  expect(onDateClick.mock.calls).toEqual([[{ date: at("2026-02-03T00:00"), count: 97.5, color: "orange" }]]);
  // Nothing came, and nothing is known.
  screen.getByLabelText("04 Feb 2026: 0");
  screen.getByLabelText("05 Feb 2026: No Data");
  // A Tuesday, in weeks that begin on Sunday.
  expect(screen.getByLabelText("20 Jan 2026: No Data").style.gridRow).toBe("3");
  // A week on, and a day back.
  fireEvent.keyDown(screen.getByLabelText("03 Feb 2026: 97.5"), { key: "ArrowRight" });
  fireEvent.keyDown(document.activeElement!, { key: "ArrowUp" });
  expect(document.activeElement?.ariaLabel).toBe("09 Feb 2026: No Data");
  setUserZone();
});
