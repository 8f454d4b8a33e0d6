import { afterEach, expect, test, vi } from "vitest";
import { fileUploadToS3, keyPartsOf, publicAddressOf } from "./upload";

afterEach(() => vi.unstubAllGlobals());

test.each([
  [200, "done"],
  [204, "done"],
  [201, "failed"],
  [undefined, "failed"],
])(
  "an upload answered with %s is %s; its form has the key, what the platform has signed, and last the file",
  async (status, kind) => {
    let form: [string, FormDataEntryValue][] = [];
    let storage = "";
    vi.stubGlobal("fetch", (address: string, { body }: { body: FormData }) => {
      storage = address;
      form = [...body];
      return status ? Promise.resolve({ status }) : Promise.reject(new TypeError("No network"));
    });
    const file = new File(["x"], "a.bin");
    const signed = {
      ...{ "X-Amz-Credential": "c", "X-Amz-Algorithm": "a", "X-Amz-Date": "d" },
      ...{ "X-Amz-Security-Token": "t", Policy: "p", "X-Amz-Signature": "s" },
    };
    const outcome = await fileUploadToS3("kelvra/a.bin", file, { fields: { unknown: "u", ...signed } });
    expect(outcome.kind).toBe(kind);
    expect(storage).toBe(import.meta.env["APP_UPLOAD_ENDPOINT"]);
    expect(form).toEqual([["key", "kelvra/a.bin"], ...Object.entries(signed), ["file", file]]);
  },
);

test.each([
  ["gives it", { data: { fields: { Policy: "p-7" } } }, { kind: "done", reply: "a.bin" }, ["p-7"]],
  ["answers without it", {}, { kind: "failed", message: "Upload Failed!" }, []],
  ["refuses", { status: 403, message: "Not yours" }, { kind: "refused", message: "Not yours" }, []],
])(
  "a single file is uploaded only with the platform's signed policy: here the platform %s",
  async (_, answer, outcome, policies) => {
    const used: unknown[] = [];
    vi.stubGlobal("fetch", async (_address: string, { body }: RequestInit) => {
      if (!(body instanceof FormData)) return Response.json({ status: "success", ...answer });
      used.push(body.get("Policy"));
      return new Response(null, { status: 204 });
    });
    expect(await fileUploadToS3("a.bin", new File(["x"], "a.bin"))).toEqual(outcome);
    expect(used).toEqual(policies);
  },
);

test.each([
  ["site.logo.png", "sitelogo", ".png"],
  ["CTO #4?/a_b-c.pdf", "CTO4a_b-c", ".pdf"],
  ["logo", "logo", ""],
  ["logo.p?g", "logo", ".pg"],
])("of the name %s a key takes nothing that could break its address", (name, stem, ending) => {
  expect(keyPartsOf(name)).toEqual({ stem, ending });
});

test.each(["https://files.example", "https://files.example/"])("below %s a file has one address", (base) => {
  expect(publicAddressOf("kelvra/a.pdf", base)).toBe("https://files.example/kelvra/a.pdf");
});
