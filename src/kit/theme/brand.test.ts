import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { applyBrandColour, brandVariables, onBrandChange, themeValue } from "./brand";

const luminance = (colour: string) =>
  [0.2126, 0.7152, 0.0722].reduce((sum, weight, index) => {
    const channel = Number.parseInt(colour.slice(1 + index * 2, 3 + index * 2), 16) / 255;
    return sum + weight * (channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4);
  }, 0);

const contrast = (one: string, other: string) => {
  const [a, b] = [luminance(one) + 0.05, luminance(other) + 0.05];
  return Math.max(a, b) / Math.min(a, b);
};

test.each(["#ff8500", "#2497aa", "#ffe600", "#0b3d91", "#ffffff", "#000000"])(
  "text in or on the brand colour %s can be read",
  (colour) => {
    const brand = brandVariables(colour);
    expect(contrast(brand["--brandStrong"], "#ffffff")).toBeGreaterThan(4.5);
    expect(contrast(brand["--onBrand"], colour)).toBeGreaterThan(4.5);
  },
);

test("the style sheet starts with the default brand's own colours", () => {
  const sheet = readFileSync("src/kit/theme/theme.css", "utf8");
  for (const [name, value] of Object.entries(brandVariables("#ff8500"))) {
    expect(sheet).toContain(`${name}: ${value};`);
  }
});

test("open charts and maps are drawn in each new brand's colour", () => {
  const drawn: string[] = [];
  const leave = onBrandChange(() => drawn.push(themeValue("--defaultColor")));
  for (const colour of ["#2497aa", "#0b3d91", "#0b3d91", "#ff8500"]) applyBrandColour(colour);
  leave();
  applyBrandColour("#2497aa");
  expect(drawn).toEqual(["#2497aa", "#0b3d91", "#ff8500"]);
});
