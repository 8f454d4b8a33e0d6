import type { PageProps, UserPreferences } from "@/data/access";
import { isCorvane } from "@/data/generator-figures";
import { remember } from "@/data/remember";

const in24Hours = remember((preferences: UserPreferences) => ({ ...preferences, time_format: undefined }));

/** For dashboards that write all times in 24 hours, and run hours alike for every partner. */
export const plainPage = (page: PageProps): PageProps => ({
  ...page,
  vendor_id: isCorvane(page.vendor_id) ? undefined : page.vendor_id,
  user_preferences: in24Hours(page.user_preferences),
});
