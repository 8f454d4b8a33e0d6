import { expect, test } from "vitest";
import type { PageProps, UserAccess } from "./access";
import { propsOnBehalf } from "./on-behalf";

test("charts of a customer have the zone of the texts beside them, and the looker's other preferences", () => {
  const partner = { client_id: 1100, user_preferences: { timezone: "Asia/Kolkata", time_format: "12_hr" } };
  const access = { user_preferences: { timezone: "Asia/Dubai" } } as UserAccess;
  const { user_preferences } = propsOnBehalf(partner as PageProps, { id: 7 }, access);
  expect(user_preferences).toEqual({ timezone: "Asia/Dubai", time_format: "12_hr" });
});
