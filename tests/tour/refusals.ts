import type { Interceptor } from "@demo/server";

/*
 * A window asks for its refusals with a header. Catching its requests in the browser instead
 * would switch off its cache, and it would fetch a hundred files for every page.
 */
const HEADER = "x-tour-allows";

/** Without these there is no frame for a page to stand in. */
const isOfFrame = ({ pathname, search }: URL) =>
  /\/clients\/[^/]+\/access$|\/login/.test(pathname) || search === "?lite=true";

/** The headers of a window whose requests are refused, but for the allowed ones. */
export const refusing = (allows = /^$/) => ({ [HEADER]: allows.source });

export const refuseWhenAsked: Interceptor = (address, headers) => {
  const allows = headers[HEADER];
  if (!allows || isOfFrame(address) || new RegExp(String(allows)).test(address.pathname + address.search)) {
    return undefined;
  }
  return { status: 403, message: "The platform refused this request." };
};
