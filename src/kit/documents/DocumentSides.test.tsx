import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { APPROVED, REJECTED } from "@/data/identity-documents";
import { DocumentSides } from "./DocumentSides";
import { StatusIcon } from "./StatusIcon";

test.each([
  ["approved", APPROVED, { front: "front.png", back: "back.png" }, "verified"],
  ["rejected, of which one side was sent", REJECTED, { front: "front.png" }, "Rejected"],
  ["new", 0, { back: "back.png" }, "Unverified"],
  ["missing", REJECTED, {}, undefined],
] as const)("a document that is %s says so beside its pictures", (_, review, pictures, text) => {
  render(<DocumentSides title="Driving Licence" review={review} pictures={pictures} />);
  expect(screen.queryByText(/verified|rejected/i)?.textContent.trim()).toBe(text);
  expect(
    screen
      .queryAllByRole("img", { name: /^Driving Licence/ })
      .map((picture) => (picture as HTMLImageElement).alt),
  ).toEqual(Object.keys(pictures).map((side) => `Driving Licence, ${side}`));
});

test("beside an address a mark alone says whether it was confirmed", () => {
  const markOf = (is_verified?: number, visible = true) => {
    const { container, unmount } = render(<StatusIcon {...{ visible, is_verified }} />);
    const mark = container.querySelector("[role=img]");
    const told = mark && [mark.ariaLabel, mark.matches(".verified")];
    unmount();
    return told;
  };
  expect([markOf(APPROVED), markOf(REJECTED), markOf(), markOf(APPROVED, false)]).toEqual([
    ["verified", true],
    ["Rejected", false],
    ["Unverified", false],
    null,
  ]);
});
