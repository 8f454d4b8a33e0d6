import type { Download, Page } from "playwright-core";

/** Presses "Download", chooses the format and waits for the file. */
export async function download(page: Page, format: string): Promise<Download> {
  await page.getByRole("button", { name: "Download" }).click();
  const dialog = page.getByRole("dialog");
  await dialog.getByText(format, { exact: true }).click();
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    dialog.getByRole("button", { name: "Download" }).click(),
  ]);
  await page.getByRole("dialog").first().waitFor({ state: "hidden" });
  return file;
}
