import { act, render } from "@testing-library/react";
import { expect, test } from "vitest";
import { survivePageTranslators } from "./translated-texts";

const page = (litres: number, hasNote: boolean) => (
  <p>
    {hasNote && "Low: "}
    {litres}
    {" L"}
  </p>
);

test("a page in which a translator has replaced the texts follows its figures", async () => {
  survivePageTranslators();
  const { container, rerender } = render(page(40, false));
  const translate = (swap: (text: ChildNode, font: Node) => void) =>
    act(async () => {
      for (const text of [...container.firstElementChild!.childNodes]) {
        if (text.nodeType !== Node.TEXT_NODE) continue;
        const font = document.createElement("font");
        font.textContent = `${text.textContent}*`;
        swap(text, font);
      }
    });
  await translate((text, font) => text.replaceWith(font));
  expect(container.textContent).toBe("40* L*");
  rerender(page(39, true));
  await translate((text, font) => {
    text.after(font);
    text.remove();
  });
  rerender(page(38, false));
  expect(container.textContent).toBe("38 L*");
});
