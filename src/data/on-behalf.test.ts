import { expect, test } from "vitest";
import type { PageProps, UserAccess } from "./access";
import { propsOnBehalf } from "./on-behalf";
import { phoneZone } from "./time";

test.each([
  ["has its zone", "Asia/Dubai", "Asia/Dubai"],
  ["without one has the phone's, not the looker's", undefined, phoneZone],
])("the page of a customer %s, and the looker's other preferences", (_, timezone, zone) => {
  const partner = { client_id: 1100, user_preferences: { timezone: "Europe/London", time_format: "12_hr" } };
  const access = { user_preferences: { timezone } } as UserAccess;
  const { user_preferences } = propsOnBehalf(partner as PageProps, { id: 7 }, access);
  expect(user_preferences).toEqual({ timezone: zone, time_format: "12_hr" });
});
