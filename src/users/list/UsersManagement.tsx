import { isTerritoryEnabled } from "@/data/access";
import { LIST_RENEWAL } from "@/data/time";
import { Asking } from "@/kit/feedback/Asking";
import { loadDirectory, loadTerritories, loadThings } from "../directory";
import { placeOf, type UsersPageProps } from "../place";
import { UsersScreen } from "./UsersScreen";

/** The users of one client. Only the directory holds the page up: things and territories load, and fail, alone. */
export function UsersManagement(page: UsersPageProps) {
  const place = placeOf(page.location.pathname);
  const client_id = place.customer_id ?? Number(page.client_id);
  return (
    <Asking
      key={client_id}
      waits={place.setting !== "application"}
      every={LIST_RENEWAL}
      ask={() => loadThings(client_id, page.application_id)}
    >
      {(things) => (
        <Asking waits={!isTerritoryEnabled(page)} every={LIST_RENEWAL} ask={() => loadTerritories(client_id)}>
          {(territories) => (
            <Asking
              question={page.isTerVendor}
              keepsAnswer
              every={LIST_RENEWAL}
              ask={() => loadDirectory(page, place, client_id)}
            >
              {(directory) => <UsersScreen {...{ page, place, client_id, directory, things, territories }} />}
            </Asking>
          )}
        </Asking>
      )}
    </Asking>
  );
}
