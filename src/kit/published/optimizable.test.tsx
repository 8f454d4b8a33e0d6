import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { optimizable } from "./optimizable";

test("only an optimized piece skips a render, and only with equal props", () => {
  const draw = vi.fn((_props: { data: object; mark?: React.ReactNode }) => null);
  const Piece = optimizable(draw);
  const drawnBy = (from: React.ReactElement, upto: React.ReactElement) => {
    const { rerender, unmount } = render(from);
    draw.mockClear();
    rerender(upto);
    unmount();
    return draw.mock.calls.length;
  };
  const props = () => ({ data: { list: [1, { deep: 2 }] }, mark: <b>a</b> });
  const optimized = { optimizeWithShouldComponentUpdate: true };
  expect(drawnBy(<Piece {...props()} />, <Piece {...props()} />)).toBe(1);
  expect(drawnBy(<Piece {...props()} {...optimized} />, <Piece {...props()} {...optimized} />)).toBe(0);
  expect(
    drawnBy(
      <Piece {...props()} {...optimized} />,
      <Piece data={{ list: [1, { deep: 3 }] }} {...optimized} />,
    ),
  ).toBe(1);
  expect(
    drawnBy(<Piece {...props()} {...optimized} />, <Piece {...props()} mark={<b>b</b>} {...optimized} />),
  ).toBe(1);
  // The flag is read when the piece is created.
  expect(drawnBy(<Piece {...props()} />, <Piece {...props()} {...optimized} />)).toBe(1);
  expect(screen.queryByText("a")).toBeNull();
});
