import { expect, test, vi } from "vitest";
import { updateUserAlertRules } from "@/data/endpoints/alerts";
import type { TabProps } from "../settings/page-props";
import { rentalChannels } from "./scopes";

vi.mock("@/data/endpoints/alerts");

test.each([
  ["an administrator, another one's", 1, true, true],
  ["a manager, an administrator's", 2, true, false],
  ["a manager, anybody else's", 2, false, true],
  ["somebody else, not even his own", 4, false, false],
])(
  "who may change the channels for a partner's orders: %s",
  async (_name, role, isAdministrator, mayEdit) => {
    vi.mocked(updateUserAlertRules).mockResolvedValue({ status: "success" });
    const page = { application_id: 17, client_id: 1100, logged_in_user_role_type: role };
    const tab = { page, of: { client_id: 1100, application_id: 17 } } as unknown as TabProps;
    const scope = rentalChannels(tab, { id: 5, name: "Mia", isAdministrator });
    expect(scope.mayEdit).toBe(mayEdit);
    expect(scope.channels.map(({ label }) => label)).toEqual(["Email", "Mobile"]);
    await scope.save([{ id: 2, is_email: true }]);
    expect(updateUserAlertRules).toHaveBeenLastCalledWith(
      { client_id: 1100, application_id: 17, user_id: 5, entity: "categories", entity_id: 3 },
      { alert_rules: [{ id: 2, is_email: true }] },
    );
  },
);
