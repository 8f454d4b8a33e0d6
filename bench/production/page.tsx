// Runs in the browser that production.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PageProps } from "@/data/access";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { ProductInventory } from "@/production/inventory/ProductInventory";
import { inventoryOf, options } from "./inventory";

// Each page asks as a client whose id is the size of its inventory.
globalThis.fetch = async (address) => {
  const [, count, what] = /clients\/(\d+)\/production\/(\w+)/.exec(String(address))!;
  return Response.json({ status: "success", ...(what === "options" ? options : inventoryOf(Number(count))) });
};

/** Shows the circuits of so many items, and gives back a keystroke that brings twenty other rows. */
function show(count: number) {
  const place = document.body.appendChild(document.createElement("div"));
  place.id = `of${count}`;
  const root = createRoot(place);
  const address = { pathname: "/kelvra-x/production-inventory/circuits/", search: "", hash: "" };
  const history = {
    location: address,
    replace: (path: string) => void (address.search = path.replace(/^[^?]*/, "")),
  };
  const draw = () => {
    const page = { client_id: count, location: { ...address }, history, match: { params: {} } };
    root.render(
      <ThemeProvider>
        <ProductInventory {...(page as unknown as PageProps)} />
      </ThemeProvider>,
    );
  };
  draw();
  let typed = 0;
  return () => {
    const box = place.querySelector<HTMLInputElement>(".search-input input")!;
    flushSync(() => {
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(
        box,
        `mb${typed++ % 2}`,
      );
      box.dispatchEvent(new Event("input", { bubbles: true }));
    });
    // The router brings the new address in a draw of its own.
    flushSync(draw);
    return document.body.offsetHeight;
  };
}

Object.assign(globalThis, { typeInMany: show(10_000), typeInFew: show(100) });
