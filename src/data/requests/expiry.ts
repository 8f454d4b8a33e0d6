import { getStorageItem } from "../storage";

let changes = 0;

/** While a sign-in is renewed or ended, the platform may refuse what else is under way first. */
export async function changingSignIn<Answer>(request: Promise<Answer>): Promise<Answer> {
  changes += 1;
  try {
    return await request;
  } finally {
    changes -= 1;
  }
}

/** A refusal is news only of the sign-in that is in use, not of one that was renewed or ended since the request went out. */
export const isInUse = (token?: string) => changes === 0 && token === getStorageItem("Auth-Token");
