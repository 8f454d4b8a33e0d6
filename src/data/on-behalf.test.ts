import { expect, test } from "vitest";
import type { PageProps, UserAccess } from "./access";
import { propsOnBehalf } from "./on-behalf";
import { setUserZone } from "./time";

test("charts of a customer have the zone of the texts beside them, and the looker's other preferences", () => {
  const partner = { client_id: 1100, user_preferences: { timezone: "Asia/Kolkata", time_format: "12_hr" } };
  setUserZone("Asia/Dubai");
  const { user_preferences } = propsOnBehalf(partner as PageProps, { id: 7 }, {} as UserAccess);
  expect(user_preferences).toEqual({ timezone: "Asia/Dubai", time_format: "12_hr" });
});
