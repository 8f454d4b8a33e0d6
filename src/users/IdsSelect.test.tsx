import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { choose } from "@/kit/fake-user";
import { IdsSelect } from "./IdsSelect";

test("of two machines with one name, it can be told which one a user has", () => {
  const offered = [5, 6].map((id) => ({ id, name: "DG 1" }));
  render(<IdsSelect offered={offered} value={[6]} onChange={() => {}} />);
  expect(screen.getByText("DG 1 #6")).toBeTruthy();
});

test("who adds or removes one of a user's customers leaves those that he can't see himself", async () => {
  const offered = [
    { id: 5, name: "Mill" },
    { id: 6, name: "Dairy" },
  ];
  const onChange = vi.fn();
  render(
    <>
      <label htmlFor="customers">Customers</label>
      <IdsSelect id="customers" offered={offered} value={[99, 5]} onChange={onChange} />
    </>,
  );
  expect(screen.getByText("1 more, not shown here, will be kept.")).toBeTruthy();
  await choose("Customers", "Dairy");
  await choose("Customers", "Mill");
  expect(onChange.mock.calls).toEqual([[[99, 5, 6]], [[99]]]);
});
