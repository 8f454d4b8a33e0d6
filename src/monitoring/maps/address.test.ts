import { expect, test } from "vitest";
import type { PageProps } from "@/data/access";
import { thingViewPath, withoutThing, withThing } from "./address";

const thing = { id: 7, name: "", category: 18, customer_id: 5 };
const own = { application_id: 16, client_id: 5, logged_in_user_client_id: 5 };
const ofAll = { application_id: 17, client_id: 1100, dg_in_iot_mode: true, fetch_vendor_list: true };
const hub = (client: string) => `?thing_type=18&client_id=${client}&end_iot_views=1`;

test.each([
  [own, "?type=running", false, "/real-time?thing_id=7"],
  [own, "", true, "/real-time?from=map&thing_id=7"],
  [own, "?filter=search:a%2Cb", true, "/real-time?from=map?filter=search:a%2Cb&thing_id=7"],
  [
    ofAll,
    `${hub("undefined")}&type=running`,
    false,
    `/iot-platform/dg-monitoring/real-time?thing_id=7${hub("5")}`,
  ],
])("a link from the map %# names the thing, its owner and the way back", (props, search, isGeneric, path) => {
  const page = { ...props, location: { pathname: "/map-view", search } } as unknown as PageProps;
  expect(thingViewPath(page, "real-time", thing, isGeneric)).toBe(path);
});

test.each([
  ["?thing_id=7", "", "?thing_id=8"],
  ["?thing_id=7&type=running", "?type=running", "?type=running&thing_id=8"],
  [`${hub("5")}&thing_id=7`, hub("5"), `${hub("5")}&thing_id=8`],
  [`?thing_id=7${hub("5")}`, hub("5"), `${hub("5")}&thing_id=8`],
])("%s without its thing, and with another one", (search, rest, next) => {
  expect([withoutThing(search), withThing(search, 8)]).toEqual([rest, next]);
});
