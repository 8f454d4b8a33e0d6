import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import type { OrderThing } from "../details/things";
import type { Vendor } from "../rules";
import { ManualRunhourPanel } from "./ManualRunhourPanel";
import type { Meter } from "./readings";
import { RunhourReadingsTable } from "./RunhourReadingsTable";

vi.mock("@/data/endpoints/rental", () => ({
  getOrderRunhourReadings: () => Promise.resolve({ status: "success" }),
}));

test("a phone that is turned keeps a typed reading", async () => {
  vi.stubGlobal("innerWidth", 390);
  const panel = () => (
    <ManualRunhourPanel
      vendor={{ role_type: RoleType.administrator } as Vendor}
      order={{ order_id: 1 } as RentalOrder}
      thing={{ id: 7, summary: [] } as unknown as OrderThing}
      onSaved={() => {}}
    />
  );
  const { rerender } = render(panel());
  await act(async () => {});
  const reading = () => screen.getByLabelText<HTMLInputElement>("Enter starting Runhour");
  fireEvent.change(reading(), { target: { value: "1520" } });
  vi.stubGlobal("innerWidth", 844);
  rerender(panel());
  expect(reading().value).toBe("1520");
});

test("a reading that takes the place of one that was being corrected can be corrected, too", () => {
  const table = (id: number) => (
    <RunhourReadingsTable meter={{} as Meter} readings={[{ id, time: id }]} onSaved={() => {}} />
  );
  const { rerender } = render(table(1));
  fireEvent.click(screen.getByRole("button", { name: "Edit" }));
  rerender(table(2));
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Edit" }).disabled).toBe(false);
});
