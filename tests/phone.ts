import { startPhone } from "@demo/phone/phone";
import type { Switches } from "@demo/phone/switches";
import { newPage, phone as narrow, platform, signIn, type PageOptions } from "./browser";

type PhoneOptions = PageOptions & Partial<Switches>;

/**
 * Opens the application as phones do: in its container, with the plugins. The phone goes with its page.
 * The account "nobody" doesn't sign in.
 */
export async function openPhone(account: string, path = "/", options: PhoneOptions = {}) {
  const { viewport = narrow, timezoneId, ...switches } = options;
  const phone = await startPhone({ platformPort: platform.port, switches });
  const page = await newPage({ viewport, timezoneId });
  page.context().on("close", phone.close);
  await page.goto(`${phone.address}#${path}`);
  if (account !== "nobody") {
    await signIn(page, account);
    await page.getByLabel("Email or Mobile").waitFor({ state: "detached" });
  }
  return { page, phone };
}
