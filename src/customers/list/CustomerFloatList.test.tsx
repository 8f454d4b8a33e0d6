import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { CustomerFloatList, startingView } from "./CustomerFloatList";
import { customerRowsOf, type Row } from "./rows";

test("another customer is found by name or among the partners, and opened", () => {
  const customers = [
    { id: 57, name: "Northfield", is_vendor: 1 },
    { id: 7, name: "Mill" },
    { id: 8, name: "North Mill" },
    // More than a page of them.
    ...Array.from({ length: 26 }, (_, place) => ({ id: 100 + place, name: `Yard ${place + 10}` })),
  ];
  const onOpen = vi.fn<(row: Row) => void>();
  function List() {
    const [view, setView] = useState(startingView);
    return (
      <CustomerFloatList
        {...{ view, setView, onOpen }}
        floatVisible
        rows={customerRowsOf({ status: "success", customers })}
        customer_id={7}
        offersPartnersOnly
        onFloatClose={noop}
      />
    );
  }
  render(<List />);
  const rows = () => [...document.querySelectorAll(".customer-float-rows button")];
  // Each name stands beside a picture, or its first letter.
  expect(rows()[0]!.textContent).toBe("MMill");
  const shown = () => rows().map((row) => row.lastChild!.textContent);
  expect(shown().slice(0, 4)).toEqual(["Mill", "North Mill", "Northfield *", "Yard 10"]);
  const turn = () => fireEvent.click(document.querySelector(".ant-pagination-next button")!);
  turn();
  fireEvent.change(screen.getByPlaceholderText("Search by Customer Name"), { target: { value: "yard" } });
  expect(shown()[0]).toBe("Yard 10");
  turn();
  expect(shown()).toEqual(["Yard 35"]);
  fireEvent.change(screen.getByPlaceholderText("Search by Customer Name"), { target: { value: "mill" } });
  expect(shown()).toEqual(["Mill", "North Mill"]);
  fireEvent.click(screen.getByRole("button", { name: "North Mill" }));
  expect(onOpen.mock.lastCall![0].name).toBe("North Mill");
  fireEvent.change(screen.getByPlaceholderText("Search by Customer Name"), { target: { value: "" } });
  fireEvent.click(screen.getByText("Show Partners Only"));
  expect(shown()).toEqual(["Northfield *"]);
});
