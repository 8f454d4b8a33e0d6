// Takes the README's pictures from the running application, into docs/.
import { chromium } from "playwright-core";
import { needBrowser } from "./browser.mjs";
import { desk, phone, runningAddress, visit } from "./visitor.mjs";

const strips = [
  {
    file: "phones",
    viewport: phone,
    stops: [
      ["generators", "/panel-view"],
      ["generators", "/real-time"],
      ["generators", "/map-view"],
      ["generators", "/user-notifications"],
    ],
  },
  {
    file: "desks",
    viewport: desk,
    stops: [
      ["generators", "/dashboard"],
      ["partner", "/"],
    ],
  },
];

const style = `
  body { display: flex; gap: 24px; margin: 0; padding: 24px; background: #1b2733 }
  img { flex: 1; min-width: 0; border-radius: 14px }`;

const address = await runningAddress(process.env.PORT);
const browser = await chromium.launch({ executablePath: needBrowser() });
for (const { file, viewport, stops } of strips) {
  let pictures = "";
  for (const [account, path] of stops) {
    const page = await visit(browser, address, { account, path, viewport, deviceScaleFactor: 2, wait: 4000 });
    pictures += `<img src="data:image/png;base64,${(await page.screenshot()).toString("base64")}">`;
    await page.close();
  }
  const strip = await browser.newPage({ viewport: { width: 1680, height: 100 } });
  await strip.setContent(`<!doctype html><style>${style}</style>${pictures}`);
  await strip.screenshot({ path: `docs/${file}.jpg`, fullPage: true, quality: 80 });
  console.log(`docs/${file}.jpg`);
}
await browser.close();
