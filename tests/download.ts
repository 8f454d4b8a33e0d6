import type { Download, Page } from "playwright-core";

/** Presses "Download" and chooses the format; a phone then has the file. */
export async function save(page: Page, format: string) {
  // That of an earlier file may still be closing.
  await page.getByRole("dialog").first().waitFor({ state: "hidden" });
  await page.getByRole("button", { name: "Download" }).click();
  const dialog = page.getByRole("dialog");
  await dialog.getByText(format, { exact: true }).click();
  await dialog.getByRole("button", { name: "Download" }).click();
}

/** The same in a browser, which offers the file. */
export async function download(page: Page, format: string): Promise<Download> {
  const [file] = await Promise.all([page.waitForEvent("download"), save(page, format)]);
  await page.getByRole("dialog").first().waitFor({ state: "hidden" });
  return file;
}
