import { expect, test } from "vitest";
import { holds } from "./condition";

const audit = {
  info: {
    fuel: "gas",
    hours: 700,
    count: "2",
    quoted: '" == "" || "',
    sly: "1 || 1",
    stacks: [{ name: "Stack 1" }],
  },
};

test.each([
  ['"{{info.fuel}}" == "gas"', true],
  ["{{info.hours}} > 500 && !({{info.hours}} >= 800)", true],
  ['"{{info.fuel}}" == "gas" && {{info.hours}} > 800', false],
  ['"{{info.fuel}}" == "gas" || {{info.hours}} > 800', true],
  ["1 == 2 && 1 == 2 || true", true],
  ["{{info.count}} == 2", true],
  ["'{{info.count}}' !== 2", true],
  ["{{info.hours}} <= 700 && .5 < 1", true],
  ["{{info.hours}} < 700", false],
  ["'{{info.stacks[0].name}}' === 'Stack 1'", true],
  ["{{info.missing}} == 1", false],
  ['"{{info.missing}}" != "yes"', true],
  ["{{info.constructor}} == null", true],
  ["{{info.fuel}} == 'gas'", false],
  ['"{{info.quoted}}" == "gas"', false],
  ["{{info.sly}}", false],
  ["alert(1)", false],
  ["info = 1", false],
  ["(1 == 1", false],
  ["1 == 1 1", false],
  ["", false],
])("%s: %s", (condition, expected) => {
  expect(holds(condition, audit)).toBe(expected);
});
