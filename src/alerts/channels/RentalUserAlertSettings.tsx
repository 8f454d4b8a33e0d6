import { readQuery } from "@/data/page-paths";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { addressWith, namedOrFirst } from "../address";
import { Choice } from "../settings/Choice";
import type { TabProps } from "../settings/page-props";
import { SettingsFrame } from "../settings/SettingsFrame";
import { rentalChannels } from "./scopes";
import { UserRuleList } from "./UserRuleList";
import { loadRentalUsers } from "./users";

/** The channels by which a partner's people hear of its orders. */
export function RentalUserAlertSettings(tab: TabProps) {
  const { page, of, choices } = tab;
  const chooseUser = (userId: number) => page.history.replace(addressWith(page, { userId }));
  return (
    <Asking question={of} ask={() => loadRentalUsers(page)}>
      {(answer) => {
        const { users = [], entries } = answer.data ?? {};
        const user = namedOrFirst(users, readQuery(page.location.search)["userId"]);
        return (
          <SettingsFrame
            page={page}
            isRental
            answer={answer}
            choices={
              <>
                {choices}
                {entries && (
                  <Choice label="User Name" entries={entries} chosen={user} onChoose={chooseUser} />
                )}
              </>
            }
          >
            {user ? (
              <UserRuleList scope={rentalChannels(tab, user)} />
            ) : (
              <NoDataComponent height="50vh" page_name="customer" text="No users in this application" />
            )}
          </SettingsFrame>
        );
      }}
    </Asking>
  );
}
