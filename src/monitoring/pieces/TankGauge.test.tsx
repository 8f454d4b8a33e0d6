import type { ComponentProps } from "react";
import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { Tank } from "./generator-view/Tank";
import { CardTank } from "./panel-card/CardTank";

const view = {
  thing: { id: 7, name: "DG 7", category: 18 },
  row: { thing_id: 7, time: 0, data: { fuel: 40 } },
  options: { level: "sensor" },
  units: {},
} as unknown as ComponentProps<typeof Tank>;
const data = { tankData: { tank_level: 40 }, tankFigures: [] } as unknown as ComponentProps<
  typeof CardTank
>["data"];

test("a generator whose tank's size nobody knows tells its level on its page and on its card", () => {
  const { container } = render(
    <>
      <Tank {...view} />
      <CardTank data={data} />
    </>,
  );
  const drawn = [...container.querySelectorAll(".tank-drawing")].map(({ textContent }) => textContent);
  expect(drawn).toEqual(["40.00 %", "40.00 %"]);
});
