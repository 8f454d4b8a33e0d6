import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { ReorderableList } from "./ReorderableList";

afterEach(() => void vi.restoreAllMocks());

const LINE = 40;

const List = () => {
  const [items, setItems] = useState(["Name", "Fuel", "Hours"].map((title) => ({ title, dataIndex: title })));
  return <ReorderableList items={items} setItems={setItems} renderTitle={({ title }) => title} />;
};

test("a column is dragged to its place, and goes back where it is dropped beside the list", () => {
  // Three lines below each other.
  vi.spyOn(Element.prototype, "getBoundingClientRect").mockImplementation(function (this: Element) {
    const top = this.matches("li") ? [...this.parentElement!.children].indexOf(this) * LINE : 0;
    return { left: 0, right: 200, top, bottom: top + (this.matches("li") ? LINE : 3 * LINE) } as DOMRect;
  });
  Element.prototype.setPointerCapture = () => {};
  Element.prototype.scrollIntoView = () => {};
  render(<List />);
  const list = screen.getByRole("list");
  const drag = (name: string, clientY: number, clientX = 20) => {
    fireEvent.pointerDown(screen.getByLabelText(`Move ${name}`));
    fireEvent.pointerMove(list, { clientX, clientY });
    const during = textsOf("li");
    fireEvent.pointerUp(list, { clientX, clientY });
    return [during, textsOf("li")];
  };
  const moved = ["Fuel", "Hours", "Name"];
  expect(drag("Name", 110)).toEqual([moved, moved]);
  expect(drag("Name", 10, 300)).toEqual([["Name", "Fuel", "Hours"], moved]);
  expect(drag("Hours", 10)[1]).toEqual(["Hours", "Fuel", "Name"]);
});

test("arrow keys move a column by one place, and none beyond the ends", () => {
  Element.prototype.scrollIntoView = () => {};
  render(<List />);
  const press = (name: string, key: string) => {
    fireEvent.keyDown(screen.getByLabelText(`Move ${name}`), { key });
    return textsOf("li").join();
  };
  expect(press("Name", "ArrowDown")).toBe("Fuel,Name,Hours");
  expect(press("Fuel", "ArrowUp")).toBe("Fuel,Name,Hours");
  expect(press("Hours", "ArrowDown")).toBe("Fuel,Name,Hours");
  expect(press("Hours", "ArrowUp")).toBe("Fuel,Hours,Name");
});
