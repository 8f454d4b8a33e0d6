import { expect, test, vi } from "vitest";
import { getProductTestStatus } from "@/data/endpoints/production";
import { item, stockWith } from "../fixtures";
import { mayReset, productTestStatus, progressOf } from "./changes";

vi.mock("@/data/endpoints/production");
vi.mock("@/kit/feedback/notify-user");

test("a check brings the progress also without the test's status, which then stays; a submission doesn't", async () => {
  const answer = { status: "success", qc_test_progress: 100, is_test_pass: true };
  vi.mocked(getProductTestStatus).mockResolvedValue(answer);
  const [row] = stockWith({ products: [item(1, "PROD1", { qc_test_status: 4 })] }).product;
  const news = await productTestStatus(1, row!);
  expect(news?.change).toEqual({ qc_test_progress: 100, sl_no: "PROD1" });
  expect(progressOf(answer)).toEqual({});
});

test.each([
  ["may be reset in the factory", {}, true],
  ["may be reset at its maker", { vendor_id: 5, manufacturer_id: 5 }, true],
  ["stands at its maker's customer", { vendor_id: 5, manufacturer_id: 5, client_id: 9 }, false],
  ["stands at a partner", { vendor_id: 7, manufacturer_id: 5 }, false],
])("a product's test %s", (_, owners, isAllowed) => {
  expect(mayReset(item(1, "PROD1", owners))).toBe(isAllowed);
});
