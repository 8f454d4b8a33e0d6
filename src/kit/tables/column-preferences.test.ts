/*
 * Checks how a user's saved choice of columns is applied, offered for change and written back. All
 * tests share the columns and the saved choice below.
 */
import { expect, test } from "vitest";
import { filterAndSortColumns, type PreferenceKeys, savedChoice, withChoice } from "./column-preferences";

const keys: PreferenceKeys = ["trip_view", "trips_18"];
const columns = [
  { dataIndex: "action" },
  { dataIndex: "name", pdf_title: "Name" },
  { dataIndex: "fuel", pdf_title: "Fuel" },
  { dataIndex: "hours", pdf_title: "Hours" },
];
/**
 * The array order differs from `order`, "gone" matches no column, "hours" is not mentioned, and
 * the count is a string.
 */
const saved = {
  page_preferences: {
    trip_view: {
      trips_18: [
        { dataIndex: "fuel", title: "Fuel", order: 2, checked: true },
        { dataIndex: "name", title: "Name", order: 1, checked: true },
        { dataIndex: "gone", title: "Gone", checked: false },
      ],
      fixed_column_count: "4",
      daily_18: [],
    },
  },
};

/**
 * The page belongs to client 5; `client` is the one who is logged in.
 */
const shown = (client: number, preferences = {}) =>
  filterAndSortColumns(
    { client_id: 5, logged_in_user_client_id: client, currentUserPreferences: preferences },
    columns,
    keys,
  ).map(({ dataIndex }) => dataIndex);

test("a saved choice holds on the user's own pages; untitled columns come last", () => {
  // Name has order 1 and fuel 2. Hours is missing from the choice and not shown, while "action"
  // has no title and goes last.
  expect(shown(5, saved)).toEqual(["name", "fuel", "action"]);
  expect(shown(1, saved)).toEqual(["action", "name", "fuel", "hours"]);
  expect(shown(5)).toEqual(["action", "name", "fuel", "hours"]);
});

test("columns newer than the saved choice are offered, hidden", () => {
  const { visible, hidden, fixedCount } = savedChoice(saved, columns, keys);
  expect(visible.map(({ title }) => title)).toEqual(["Name", "Fuel"]);
  // Gone stays in the list though its column no longer exists.
  expect(hidden.map(({ title }) => title)).toEqual(["Gone", "Hours"]);
  expect(fixedCount).toBe(4);
});

test("saving keeps what belongs to other tables and pages", () => {
  const choice = savedChoice({}, columns, keys);
  // Without a saved choice the titled columns are all visible, so fuel and hours are the ones
  // hidden here. Hidden columns are saved without an order.
  const [name, ...hidden] = choice.visible;
  const before = { ...saved.page_preferences, customers_list: {} };
  expect(withChoice(before, keys, { visible: [name], hidden, fixedCount: 1 })).toEqual({
    customers_list: {},
    trip_view: {
      daily_18: [],
      fixed_column_count: "1",
      trips_18: [
        { dataIndex: "name", title: "Name", order: 1, checked: true },
        { dataIndex: "fuel", title: "Fuel", checked: false },
        { dataIndex: "hours", title: "Hours", checked: false },
      ],
    },
  });
});
