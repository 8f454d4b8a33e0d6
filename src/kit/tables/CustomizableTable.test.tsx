import { useState } from "react";
import { cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import type { UserPreferences } from "@/data/access";
import { getApplicationDetails, updateUserPreferences } from "@/data/endpoints/session";
import { choose, press, textsOf } from "@/kit/fake-user";
import { CustomizableTable } from "./CustomizableTable";

vi.mock("@/data/endpoints/session", () => ({
  getApplicationDetails: vi.fn(),
  updateUserPreferences: vi.fn(),
}));

const save = vi.mocked(updateUserPreferences);

/** Chosen in another window since this one began. */
const chosenElsewhere = { fixed_column_count: "3", daily_18: [{ dataIndex: "date", checked: false }] };

beforeEach(() => {
  save.mockReset();
  vi.mocked(getApplicationDetails).mockResolvedValue({
    status: "success",
    user_preferences: { page_preferences: { trip_view: chosenElsewhere } },
  });
});

function open() {
  const changed = vi.fn((_preferences: UserPreferences) => {});
  render(
    <CustomizableTable
      client_id={5}
      logged_in_user_client_id={5}
      user_id={7}
      application_id={16}
      preferenceKeys={["trip_view", "trips_18"]}
      currentUserPreferences={{ timezone: "Asia/Kolkata" }}
      updateCurrentUserPreference={changed}
      tableProps={{
        dataSource: [],
        columns: [
          { title: "Name", dataIndex: "name", pdf_title: "Name" },
          { title: "Fuel", dataIndex: "fuel", pdf_title: "Fuel" },
        ],
      }}
    />,
  );
  fireEvent.click(screen.getByText("Customize table"));
  return { changed, dialog: within(screen.getByRole("dialog")) };
}

test("the columns are ordered by keyboard, and all other preferences stay as they are by now", async () => {
  save.mockResolvedValue({ status: "success" });
  const { changed, dialog } = open();
  fireEvent.keyDown(dialog.getByRole("button", { name: "Move Fuel" }), { key: "ArrowUp" });
  fireEvent.click(dialog.getByText("Apply"));
  await waitFor(() => expect(changed).toHaveBeenCalled());
  const { timezone, page_preferences } = changed.mock.calls[0][0];
  expect(timezone).toBe("Asia/Kolkata");
  expect(page_preferences?.trip_view).toMatchObject({
    ...chosenElsewhere,
    trips_18: [
      { dataIndex: "fuel", order: 1 },
      { dataIndex: "name", order: 2 },
    ],
  });
  expect(save).toHaveBeenCalledWith({ user_id: 7, client_id: 5, application_id: 16 }, { page_preferences });
  // They were read where they are stored again.
  expect(vi.mocked(getApplicationDetails).mock.lastCall).toEqual(["5"]);
});

test("the table shows the chosen columns in their order, the first of them pinned, and follows another choice", async () => {
  save.mockResolvedValue({ status: "success" });
  const column = (title: string, order?: number) => ({
    ...{ title, dataIndex: title.toLowerCase() },
    ...(order === undefined ? { checked: false } : { checked: true, order }),
  });
  const Page = () => {
    const trips_18 = [column("Name", 2), column("Fuel", 1), column("Hours")];
    const [preferences, setPreferences] = useState<UserPreferences>({
      page_preferences: { trip_view: { trips_18, fixed_column_count: "1" } },
    });
    const titled = ["Name", "Fuel", "Hours"].map((title) => ({ ...column(title), pdf_title: title }));
    return (
      <CustomizableTable
        {...{ client_id: 5, logged_in_user_client_id: 5, user_id: 7, application_id: 16 }}
        preferenceKeys={["trip_view", "trips_18"]}
        currentUserPreferences={preferences}
        updateCurrentUserPreference={setPreferences}
        tableProps={{ dataSource: [], columns: [{ title: "Actions", dataIndex: "id" }, ...titled] }}
      />
    );
  };
  render(<Page />);
  const shown = () => [textsOf("th"), textsOf("th.ant-table-cell-fix")];
  expect(shown()).toEqual([["Fuel", "Name", "Actions"], ["Fuel"]]);

  await press("Customize table");
  await press("Hours");
  await press("Fuel");
  await choose("Fixed columns:", "2");
  await press("Apply");
  await waitFor(() =>
    expect(shown()).toEqual([
      ["Name", "Hours", "Actions"],
      ["Name", "Hours"],
    ]),
  );
  expect(save.mock.lastCall![1]).toEqual({
    page_preferences: {
      trip_view: {
        ...chosenElsewhere,
        fixed_column_count: "2",
        trips_18: [column("Name", 1), column("Hours", 2), column("Fuel")],
      },
    },
  });
  // A phone has room for one beside those that scroll.
  vi.stubGlobal("innerWidth", 390);
  await press("Customize table");
  expect(shown()[1]).toEqual(["Name"]);
  vi.unstubAllGlobals();

  await press("Reset");
  await press("Apply");
  await waitFor(() => expect(shown()[0]).toEqual(["Name", "Fuel", "Hours", "Actions"]));
});

test("a choice without columns is not sent, and a refused one stays in the dialog", async () => {
  save
    .mockResolvedValueOnce({ status: "failure" })
    .mockResolvedValueOnce({ status: "failure", message: "No" });
  const { changed, dialog } = open();
  fireEvent.click(dialog.getByText("Name"));
  fireEvent.click(dialog.getByText("Fuel"));
  const applyAndRead = async (words: string) => {
    fireEvent.click(dialog.getByText("Apply"));
    await screen.findByText(words);
    // The dialog is busy until it is drawn again.
    await waitFor(() => expect(dialog.getByText("Apply").closest(".ant-btn-loading")).toBeNull());
  };
  await applyAndRead("Please select at least one column!");
  expect(save).not.toHaveBeenCalled();
  fireEvent.click(dialog.getByText("Fuel"));
  await applyAndRead("Couldn't set columns preference!");
  await applyAndRead("No");
  expect(dialog.getByText(/^Hidden columns/).textContent).toBe("Hidden columns - 1/2");
  expect(changed).not.toHaveBeenCalled();
});

test("what was chosen is forgotten by Cancel and by Reset, and who looks into a customer's pages can't choose there", async () => {
  const { dialog } = open();
  const count = () => screen.getByText(/^Visible columns/).textContent;
  fireEvent.click(dialog.getByText("Fuel"));
  await press("Cancel");
  await press("Customize table");
  expect(count()).toBe("Visible columns - 2/2");
  await press("Fuel");
  expect(count()).toBe("Visible columns - 1/2");
  await press("Reset");
  expect(count()).toBe("Visible columns - 2/2");
  cleanup();
  render(<CustomizableTable client_id={5} logged_in_user_client_id={1} tableProps={{ columns: [] }} />);
  expect(screen.queryByText("Customize table")).toBeNull();
});
