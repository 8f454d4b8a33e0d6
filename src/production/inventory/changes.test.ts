import { expect, test, vi } from "vitest";
import { getProductTestStatus } from "@/data/endpoints/production";
import { item, stockWith } from "../fixtures";
import { productTestStatus, progressOf } from "./changes";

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
