import { beforeEach, expect, test, vi } from "vitest";
import { showToastsWith } from "../toast";
import { isWebAddress } from "../web-address";
import { isEmailAddress, isLongList, validateFileType } from ".";

const show = vi.fn();
beforeEach(() => {
  show.mockClear();
  showToastsWith(show);
});

test.each([
  ["ann@plant.in", true],
  ["ann.lee+kelvra@mail.plant-2.co", true],
  ['"ann lee"@plant.in', true],
  ["ann@[10.0.0.12]", true],
  ["ann.plant.in", false],
  ["ann..lee@plant.in", false],
  ["ann@plant.i", false],
  ["ann@plant.in ", false],
  ["", false],
])("e-mail address %s: %s", (text, valid) => expect(isEmailAddress(text)).toBe(valid));

test.each([
  ["https://files.example/log.txt", true],
  ["HTTP://files.example", true],
  ["javascript:alert(1)//https://files.example", false],
  ["data:text/html,<script>", false],
  [undefined, false],
])("the stored link %s is opened: %s", (link, isOpened) => expect(isWebAddress(link)).toBe(isOpened));

const fileOf = (content: string, type: string) =>
  new Blob([Uint8Array.from(content, (letter) => letter.charCodeAt(0))], { type });
const png = "\x89PNG\r\n\x1A\n...";

test.each([
  ["a picture", fileOf(png, "image/png"), true],
  ["a photo of a phone's camera", fileOf("\xFF\xD8\xFF\xE1\x2A\x10Exif", "image/jpeg"), true],
  ["a document that calls itself a picture", fileOf("%PDF-1.7", "image/png"), false],
  ["a picture that calls itself a document", fileOf(png, "application/pdf"), false],
  ["an empty file", fileOf("", "image/png"), false],
  ["a file without a type", fileOf(png, ""), false],
])("upload of %s", async (_, file, valid) => {
  expect(await validateFileType(file, ["image"], ["jpeg", "png"])).toBe(valid);
  expect(show.mock.calls).toEqual(valid ? [] : [["error", "Select a valid file!"]]);
});

test("a file is known by how it begins, whichever of the accepted types it has", async () => {
  const files = ["\xFF\xD8\xFF\xE0\0\x10JFIF", png, "%PDF-1.7"].map((content) => fileOf(content, "any"));
  const known = (type: "jpeg" | "png" | "pdf") =>
    Promise.all(files.map((file) => validateFileType(file, ["any"], [type])));
  expect([await known("jpeg"), await known("png"), await known("pdf")]).toEqual([
    [true, false, false],
    [false, true, false],
    [false, false, true],
  ]);
});

test("the caller may tell the user itself", async () => {
  expect(await validateFileType(fileOf("", "text/csv"), ["image"], [], false)).toBe(false);
  expect(show).not.toHaveBeenCalled();
});

test("a long list has more than six entries", () => {
  expect([Array(7).fill(1), Array(6).fill(1), undefined].map((list) => isLongList(list))).toEqual([
    true,
    false,
    false,
  ]);
});
