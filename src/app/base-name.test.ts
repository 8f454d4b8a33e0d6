import { afterEach, expect, test } from "vitest";
import { routerBaseName } from "./base-name";

afterEach(() => globalThis.history.replaceState(null, "", "/"));

test.each([
  ["a first visit to a customer's entry", "/enterprise/mills/", "/enterprise/mills", "#/enterprise/mills/"],
  [
    "a link to a page, without the entry's name",
    "/enterprise/mills/#/things?page=2",
    "/enterprise/mills",
    "#/enterprise/mills/things?page=2",
  ],
  [
    "a link that has the name",
    "/enterprise/mills/#/enterprise/mills/things",
    "/enterprise/mills",
    "#/enterprise/mills/things",
  ],
  ["no customer's entry", "/#/things", "", "#/things"],
])("%s begins at the page that it names", (_name, address, base, hash) => {
  globalThis.history.replaceState(null, "", address);
  expect([routerBaseName(), location.hash]).toEqual([base, hash]);
});
