import { expect, test, vi } from "vitest";
import { getClientUsersList } from "@/data/endpoints/users";
import { getSalesExecutiveList } from "./people";
import { vendorOfType } from "./rules";

vi.mock("@/data/endpoints/users");

const vendor = vendorOfType("test_drive", { vendor_id: 5 });

test("a test drive can go to the representatives who still sign in, and every user has a name", async () => {
  const user = (
    contact_id: number,
    first_name: string,
    role_type: number,
    is_active: number,
    application_id = 17,
  ) => ({
    contact_id,
    first_name,
    last_name: "",
    role_details: [{ role_type }],
    activation_status_details: [{ application_id, is_active }],
  });
  vi.mocked(getClientUsersList).mockResolvedValue({
    status: "success",
    user_details: [
      user(70, "Asha", 7, 1),
      user(71, "Sunil", 7, 0),
      user(72, "Olive", 1, 1),
      // He signs in elsewhere.
      user(73, "Vikram", 7, 1, 16),
    ],
  } as never);
  expect(await getSalesExecutiveList(vendor)).toEqual({
    allUsersList: { 70: "Asha", 71: "Sunil", 72: "Olive", 73: "Vikram" },
    salesExecutiveList: { 70: "Asha", 71: "Sunil", 73: "Vikram" },
    assignableList: { 70: "Asha" },
  });
  expect(vi.mocked(getClientUsersList).mock.lastCall).toEqual([{ client_id: 5, application_id: 17 }]);
});
