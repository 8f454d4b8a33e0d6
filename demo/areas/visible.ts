import { customerFor } from "../access";
import type { Account } from "../accounts";
import { customersSeenBy } from "../customers";
import { seesThing } from "../users";
import type { Asset } from "../world/asset";
import { assetOf, assetsOf } from "../world/assets";

/**
 * Those of some things that a user may see under a customer; a partner's things are those of all
 * its customers. Nothing at all for a customer that is none of the user's business.
 */
export function visibleAssets(
  user: Account,
  client_id: string | number,
  ids?: readonly unknown[],
): Asset[] | undefined {
  const customer = customerFor(user, client_id);
  if (!customer) return undefined;
  const seen = new Set(customersSeenBy(customer.id));
  if (!ids) return [...seen].flatMap(assetsOf).filter(({ id }) => seesThing(user, id));
  return ids
    .map((id) => assetOf(Number(id)))
    .filter(
      (asset) => asset !== undefined && seen.has(asset.customer) && seesThing(user, asset.id),
    ) as Asset[];
}

/** A thing that the user may see; nothing for everybody else's. */
export function seenBy(user: Account, id: unknown): Asset | undefined {
  const asset = assetOf(Number(id));
  return asset && customerFor(user, asset.customer.id) && seesThing(user, asset.id) ? asset : undefined;
}
