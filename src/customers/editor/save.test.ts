import { expect, test, vi } from "vitest";
import type { CustomerDetails } from "./draft";
import { uploadFiles } from "./save";

vi.mock("@/data/upload", async (original) => ({
  ...(await original<object>()),
  fileUploadToS3: async (_: string, { name }: File) => ({ kind: "done", reply: name }),
  publicAddressOf: (name: string) => `https://files.example/${name}`,
}));

test("a new logo and a new consent document are both stored with the customer", async () => {
  const [logo, cto_file] = ["logo.png", "cto.pdf"].map((name) => new File(["x"], name));
  expect(await uploadFiles({ logo, cto_file } as CustomerDetails, () => {})).toEqual({
    client_logo: "https://files.example/logo.png",
    cto_file_url: "https://files.example/cto.pdf",
  });
});
