import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { kitControl } from "./kit-control";

test("only an optimized control skips a render, and only with equal props", () => {
  const draw = vi.fn((_props: { data: object; mark?: React.ReactNode }) => null);
  const Control = kitControl(draw);
  const drawnBy = (from: React.ReactElement, upto: React.ReactElement) => {
    const { rerender, unmount } = render(from);
    draw.mockClear();
    rerender(upto);
    unmount();
    return draw.mock.calls.length;
  };
  const props = () => ({ data: { list: [1, { deep: 2 }] }, mark: <b>a</b> });
  const optimized = { optimizeWithShouldComponentUpdate: true };
  expect(drawnBy(<Control {...props()} />, <Control {...props()} />)).toBe(1);
  expect(drawnBy(<Control {...props()} {...optimized} />, <Control {...props()} {...optimized} />)).toBe(0);
  expect(
    drawnBy(
      <Control {...props()} {...optimized} />,
      <Control data={{ list: [1, { deep: 3 }] }} {...optimized} />,
    ),
  ).toBe(1);
  expect(
    drawnBy(<Control {...props()} {...optimized} />, <Control {...props()} mark={<b>b</b>} {...optimized} />),
  ).toBe(1);
  // The flag is read when the control is created.
  expect(drawnBy(<Control {...props()} />, <Control {...props()} {...optimized} />)).toBe(1);
  expect(screen.queryByText("a")).toBeNull();
});
