import { clientSlugOf } from "../base-name";
import type { AccessState } from "./state";

/** The sign-in decides whose platform opens, also where the address names the entry of another customer. */
export async function tellWhosePlatform({ client_id, client_name }: AccessState) {
  const addressed = Number(clientSlugOf(globalThis.location.pathname));
  if (!addressed || addressed === Number(client_id)) return;
  const { AntNotification } = await import("@/kit/feedback/AntNotification");
  AntNotification({
    type: "warning",
    message: `This is the platform of ${client_name}, not that of the customer in the address.`,
    placement: "bottomLeft",
    // It stays true for as long as the page is open.
    duration: 0,
  });
}
