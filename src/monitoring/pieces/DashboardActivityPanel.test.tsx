import { render } from "@testing-library/react";
import { useState } from "react";
import { expect, test } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { DashboardActivityPanel } from "./DashboardActivityPanel";

test("each type of events can be chosen, and lists what happened to which machine", async () => {
  const eventOf = (name: string, event: string, type: number, date: string) => {
    return { name, event, type, date, tags: [], unixDate: 1 };
  };
  const Panel = ({ ofOne = false }) => {
    const [type, setType] = useState(2);
    const data = [
      // However many there are of another type, they take nobody's place.
      ...Array.from({ length: 60 }, (_, place) =>
        eventOf("DG 3", `Late by ${place}`, 3, "13 Jan 2026, 10:00"),
      ),
      eventOf("DG 1", "Fuel Filled", 2, "12 Jan 2026, 10:07"),
      eventOf("DG 2", "Fuel Theft", 1, "11 Jan 2026, 09:00"),
      eventOf("DG 2", "Switched On", 2, "10 Jan 2026, 08:00"),
      // It has nothing to tell.
      eventOf("DG 2", "", 2, "10 Jan 2026, 07:00"),
    ];
    const types = [
      { id: 1, name: "Violations" },
      { id: 2, name: "Activity" },
      { id: 3, name: "Others" },
    ];
    return (
      <DashboardActivityPanel
        data={data}
        type={types}
        selectedTab={type}
        eventChange={setType}
        singleThingActivity={ofOne}
      />
    );
  };
  const { rerender } = render(<Panel />);
  expect(textsOf("li")).toEqual([
    "Fuel Filled - DG 112 Jan 2026, 10:07",
    "Switched On - DG 210 Jan 2026, 08:00",
  ]);
  await press("Violations");
  expect(textsOf("li")).toEqual(["Fuel Theft - DG 211 Jan 2026, 09:00"]);
  // Of many, the newest come first, and the others once somebody scrolls there.
  await press("Others");
  expect([textsOf("li").length, textsOf("li")[0]]).toEqual([50, "Late by 0 - DG 313 Jan 2026, 10:00"]);
  await press("Activity");
  expect(textsOf("li")).toHaveLength(2);
  // Beside a single machine nobody needs its name.
  rerender(<Panel ofOne />);
  expect(textsOf("li")).toEqual(["Fuel Filled12 Jan 2026, 10:07", "Switched On10 Jan 2026, 08:00"]);
});
