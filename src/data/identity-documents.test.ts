import { afterEach, expect, test, vi } from "vitest";
import { changedDocuments, uploadSide } from "./identity-documents";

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
