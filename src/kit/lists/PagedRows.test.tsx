import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { PagedRows } from "./PagedRows";

test.each([
  ["keeps a line for its pager on the first load", undefined, true],
  ["keeps it in place of other rows", [{ id: 1 }], true],
  ["has none after a search without matches", [], false],
])("an awaited list %s", (_, former, hasLine) => {
  const list = (rows: { id: number }[] = [], loading = false) => (
    <PagedRows rows={rows} loading={loading} columns={[]} asCards card={({ id }) => id} />
  );
  const { container, rerender } = render(list(former, !former));
  rerender(list([], true));
  expect(container.querySelector(".paged-rows-pager") !== null).toBe(hasLine);
});
