import { phone } from "@/phone";
import { renewalOf, signInNow } from "./expiry";
import { RequestFailure } from "./RequestFailure";
import { UNABLE_TO_LOAD } from "./services";

const askFor = (address: string) =>
  new Promise<Blob>((resolve, reject) => {
    const fail = () => reject(new RequestFailure("failed", UNABLE_TO_LOAD));
    phone.http!.sendRequest(
      address,
      { method: "get", responseType: "blob" },
      ({ data }) => {
        const file = data as unknown as Blob | null;
        // A host that doesn't know the session may send its sign-in page instead.
        if (file && !file.type.startsWith("text/html")) resolve(file);
        else fail();
      },
      fail,
    );
  });

/** A file that the web host gives only to whoever is signed in. On a phone its HTTP client has the session's cookie. */
export async function getSessionFile(address: string): Promise<Blob> {
  const signIn = signInNow();
  try {
    return await askFor(address);
  } catch (failure) {
    // To whoever is signed in no more, the host may say that there is no such file.
    if ((await renewalOf(signIn)) !== "done") throw failure;
    return askFor(address);
  }
}
