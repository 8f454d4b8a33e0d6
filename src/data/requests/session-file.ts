import { phone } from "@/phone";
import { RequestFailure } from "./RequestFailure";
import { UNABLE_TO_LOAD } from "./services";

/** A file that the web host gives only to whoever is signed in. On a phone its HTTP client has the session's cookie. */
export const getSessionFile = (address: string) =>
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
