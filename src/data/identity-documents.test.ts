import { afterEach, expect, test, vi } from "vitest";
import { changedDocuments, pictureEndingOf, uploadSide } from "./identity-documents";
import { showToastsWith } from "./toast";

afterEach(() => vi.unstubAllGlobals());

test("a new picture of one side leaves the other as it is stored, and other documents alone", () => {
  const stored = {
    aadhar: { front: "old-front.png", back: "old-back.png" },
    driving_licence: { front: "licence.png", back: "" },
  };
  expect(changedDocuments(stored, { aadhar_front: "new.png" })).toEqual({
    aadhar: { front: "new.png", back: "old-back.png" },
  });
  expect(changedDocuments({}, { driving_back: "new.png" })).toEqual({
    driving_licence: { front: "", back: "new.png" },
  });
  expect(changedDocuments(stored, {})).toEqual({});
});

test.each([
  ["as a PNG", "png", [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]],
  ["as a JPEG", "jpg", [0xff, 0xd8, 0xff, 0xe0, 0, 0x10, 0x4a, 0x46]],
  ["not at all", undefined, [0x25, 0x50, 0x44, 0x46, 0x2d]],
])("what a picture holds decides how it is stored: %s", async (_, ending, bytes) => {
  const toast = vi.fn();
  showToastsWith(toast);
  expect(await pictureEndingOf(new Blob([Uint8Array.from(bytes)], { type: "image/jpeg" }))).toBe(ending);
  expect(toast).not.toHaveBeenCalled();
});

test("a rider who may not upload reads why, and nothing is sent to the storage", async () => {
  const fetch = vi.fn(async () => Response.json({ status: 403, message: "Your account is blocked" }));
  vi.stubGlobal("fetch", fetch);
  const outcome = await uploadSide(5, "aadhar_front", new File(["x"], "a.png"), "png");
  expect(outcome).toEqual({ kind: "refused", message: "Your account is blocked" });
  expect(fetch).toHaveBeenCalledOnce();
});

test.each([
  [204, "done"],
  [403, "failed"],
])(
  "a picture that the storage answers with %i is %s, and found where it was stored",
  async (status, kind) => {
    let key: FormDataEntryValue | null = null;
    vi.stubGlobal("fetch", async (_: string, { body }: RequestInit) => {
      if (!(body instanceof FormData)) {
        return Response.json({ status: "success", data: { fields: {}, url: "https://bucket.test/" } });
      }
      key = body.get("key");
      return new Response(null, { status });
    });
    const outcome = await uploadSide(5, "aadhar_front", new File(["x"], "a.png"), "png");
    expect(key).toMatch(/^kelvra\/rental-store\/5\/aadhar_front_\d+_[\w-]{22}\.png$/);
    expect(outcome).toEqual(
      kind === "done" ? { kind, reply: `https://bucket.test/${key}` } : { kind, message: "Upload Failed!" },
    );
  },
);
