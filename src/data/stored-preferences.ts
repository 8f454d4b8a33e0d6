import type { UserPreferences } from "./access";
import { getApplicationDetails } from "./endpoints/session";
import type { Id } from "./requests/endpoint";
import { replyOf } from "./requests/outcome";
import { readToSave } from "./save-over";

/**
 * The user's preferences as they are stored at this moment, with the reports' columns of all users. What a
 * window began with may be hours old: a save over that would undo what was chosen elsewhere since.
 */
export const storedPreferences = async (client_id: Id): Promise<UserPreferences> =>
  (await readToSave(replyOf(getApplicationDetails(String(client_id))))).user_preferences ?? {};
