import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { LandingColumns } from "./LandingColumns";

test("a phone that is turned has the columns side by side, and keeps what is typed in one", () => {
  vi.stubGlobal("innerWidth", 390);
  const columns = () => (
    <LandingColumns
      columns={[
        { label: "Reports", children: "Daily" },
        { label: "Scheduled Reports", children: <input /> },
      ]}
    />
  );
  const { rerender } = render(columns());
  expect(screen.queryByRole("textbox")).toBeNull();
  expect(textsOf("[role=tab]")).toEqual(["Reports", "Scheduled Reports"]);
  expect(textsOf("[aria-selected=true]")).toEqual(["Reports"]);
  fireEvent.click(screen.getByRole("tab", { name: "Scheduled Reports" }));
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "meena@" } });
  vi.stubGlobal("innerWidth", 844);
  rerender(columns());
  expect(screen.getAllByRole("heading")).toHaveLength(2);
  expect(screen.getByRole<HTMLInputElement>("textbox").value).toBe("meena@");
});
