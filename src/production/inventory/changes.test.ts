import { expect, test, vi } from "vitest";
import { getProductTestStatus, resetProductQcTest } from "@/data/endpoints/production";
import { notifyUser } from "@/kit/feedback/notify-user";
import { item, stockWith } from "../fixtures";
import { mayReset, productTestReset, productTestStatus, progressOf } from "./changes";

vi.mock("@/data/endpoints/production");
vi.mock("@/kit/feedback/notify-user");

test("a check brings the progress also without the test's status, which then stays; a submission doesn't", async () => {
  const answer = { status: "success", qc_test_progress: 100, is_test_pass: true };
  vi.mocked(getProductTestStatus).mockResolvedValue(answer);
  const [row] = stockWith({ products: [item(1, "PROD1", { qc_test_status: 4 })] }).product;
  const news = await productTestStatus(1, row!);
  expect(news?.change).toEqual({ qc_test_progress: 100, sl_no: "PROD1" });
  expect(progressOf(answer)).toEqual({});
  // Nothing is tested any more.
  const none = { qc_test_progress: 0, qc_test_status: 0 };
  vi.mocked(getProductTestStatus).mockResolvedValue({ status: "success", ...none });
  expect((await productTestStatus(1, row!))?.change).toEqual({ ...none, sl_no: "PROD1" });
});

test("a test that failed, or wasn't reset, is told as such and keeps its results", async () => {
  const status = "success";
  const [row] = stockWith({ products: [item(1, "PROD1", { qc_test_status: 4 })] }).product;
  vi.mocked(getProductTestStatus).mockResolvedValue({ status, is_test_pass: false, message: "No signal" });
  vi.mocked(resetProductQcTest).mockResolvedValue({ status, reset_status: "failure" });
  expect((await productTestStatus(1, row!))?.check).toMatchObject({
    test: "Failure",
    test_message: "No signal",
  });
  expect(await productTestReset(1, row!)).toEqual({ change: {} });
  expect(vi.mocked(notifyUser).mock.calls.slice(-2)).toEqual([
    ["error", "No signal"],
    ["error", "PROD1: The test was not reset."],
  ]);
});

test.each([
  ["may be reset in the factory", {}, true],
  ["may be reset at its maker", { vendor_id: 5, manufacturer_id: 5 }, true],
  ["stands at its maker's customer", { vendor_id: 5, manufacturer_id: 5, client_id: 9 }, false],
  ["stands at a partner", { vendor_id: 7, manufacturer_id: 5 }, false],
])("a product's test %s", (_, owners, isAllowed) => {
  expect(mayReset(item(1, "PROD1", owners))).toBe(isAllowed);
});
