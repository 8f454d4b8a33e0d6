import { afterEach, expect, test, vi } from "vitest";
import { openNotification } from "@/kit/feedback/open-notification";
import { uploadCalibrationDocuments } from "./documents";

vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));

afterEach(() => vi.unstubAllGlobals());

test("documents are stored one after the other, up to the first that fails, under names that nobody guesses", async () => {
  const asked: string[] = [];
  vi.stubGlobal("fetch", async (address: string, { body }: { body?: FormData }) => {
    const file = body?.get("file") as File | undefined;
    asked.push(file?.name ?? "policy");
    if (file) return new Response(null, { status: file.name === "b.pdf" ? 500 : 204 });
    return Response.json({ status: "success", data: { fields: {} } });
  });
  const files = ["a.pdf", "photo.png", "b.pdf", "c.pdf"].map(
    (name) => new File(["%PDF-1.4"], name, { type: name.endsWith("pdf") ? "application/pdf" : "image/png" }),
  );
  const key = /\/kelvra\/device-management\/firmwares\/image\/a-[\w-]{22}\.pdf$/;
  expect(await uploadCalibrationDocuments(files)).toEqual([
    { name: "a.pdf", link: expect.stringMatching(key) },
  ]);
  expect(asked).toEqual(["policy", "a.pdf", "b.pdf"]);
  expect(openNotification).toHaveBeenLastCalledWith("error", "Upload Failed!");
});

test("without the platform's leave no document is stored, and its reason is told once", async () => {
  vi.mocked(openNotification).mockClear();
  const asked = vi.fn(async () => Response.json({ status: "failure", message: "The store is full" }));
  vi.stubGlobal("fetch", asked);
  const files = ["a.pdf", "b.pdf"].map((name) => new File(["%PDF-1.4"], name, { type: "application/pdf" }));
  expect(await uploadCalibrationDocuments(files)).toEqual([]);
  expect(vi.mocked(openNotification).mock.calls).toEqual([["error", "The store is full"]]);
  expect(asked).toHaveBeenCalledOnce();
});
