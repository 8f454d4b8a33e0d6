import { afterEach, expect, test, vi } from "vitest";
import { fileUploadToS3, keyPartsOf, publicAddressOf } from "./upload";

afterEach(() => vi.unstubAllGlobals());

test.each([
  [200, "done"],
  [204, "done"],
  [201, "failed"],
  [undefined, "failed"],
])(
  "an upload answered with %s is %s; its form begins with the key and ends with the file",
  async (status, kind) => {
    let names: string[] = [];
    vi.stubGlobal("fetch", (_: string, { body }: { body: FormData }) => {
      names = [...body.keys()];
      return status ? Promise.resolve({ status }) : Promise.reject(new TypeError("No network"));
    });
    const outcome = await fileUploadToS3("kelvra/a.bin", new File([], "a.bin"), { fields: {} });
    expect([outcome.kind, names[0], names[7]]).toEqual([kind, "key", "file"]);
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
