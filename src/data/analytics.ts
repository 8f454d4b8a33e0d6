import type { UserAccess } from "@/data/access";
import { phone } from "@/phone";

/** The usage analytics client, when the deployment puts one on the page. */
interface AnalyticsClient {
  loaded?: boolean;
  identify(user: string): void;
  addUserProperties?(properties: Record<string, string | undefined>): void;
  track(event: string, properties?: Record<string, unknown>): void;
  resetIdentity(): void;
}

const client = () => {
  const found = (globalThis as { heap?: AnalyticsClient }).heap;
  return found?.loaded ? found : undefined;
};

const platformNames: Record<string, string> = { browser: "Web", ios: "iOS" };

export function identifyUser(record: UserAccess) {
  const analytics = client();
  if (!analytics || !record.logged_in_user_email) return;
  analytics.identify(record.logged_in_user_email);
  analytics.addUserProperties?.({
    Email: record.logged_in_user_email,
    Name: record.logged_in_user_name,
    Customer: record.client_name,
    Vendor: record.vendor_name,
    Application: record.application_name,
    Platform: platformNames[phone.platform] ?? "Android",
  });
}

export const track = (event: string, properties: Record<string, unknown>) =>
  client()?.track(event, properties);
export const trackMenu = (page: string) => track("Nav Menu", { page });
export const forgetUser = () => client()?.resetIdentity();
