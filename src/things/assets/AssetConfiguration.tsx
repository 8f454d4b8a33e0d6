import { uniqBy } from "es-toolkit";
import { getThingInfo } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { ThingInfo } from "@/data/records";
import { failureIn, replyIn, replyOf, settled } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { AssetFrame } from "./AssetFrame";
import { type AssetIds, AssetTabs } from "./AssetTabs";
import { loadStock, loadTypes, namedDevice } from "./load";

async function loadAsset({ customer_id, application_id, thing_id }: AssetIds) {
  const askedAt = performance.now();
  const [reply, offer, stock] = await Promise.all([
    replyOf(getThingInfo({ client_id: customer_id, application_id, thing_id }, { rental: true })),
    loadTypes(),
    // The asset can be configured without its holder's stock.
    settled(loadStock(customer_id)),
  ]);
  const thing = reply as ThingInfo;
  const fitted = listOf(thing.devices).map(namedDevice);
  return {
    askedAt,
    thing,
    offer,
    devices_options: uniqBy([...fitted, ...(replyIn(stock) ?? [])], ({ id }) => id),
    stockFailure: failureIn(stock),
  };
}

/** Edits the rental asset that the address names. */
export function AssetConfiguration(page: DevicePageProps) {
  const { customer_id = String(page.customer_id), application_id = "", thing_id = "" } = page.match.params;
  const ids = { customer_id, application_id, thing_id };
  return (
    <AssetFrame
      page={page}
      right="ThingManagement:Edit"
      title="Things Configuration"
      heading="Configure Thing"
    >
      <Asking question={ids} ask={() => loadAsset(ids)}>
        {(answer) => (
          <AnsweredOrRefused answer={answer}>
            {(loaded) => <AssetTabs {...loaded} page={page} ids={ids} onRetry={answer.retry} />}
          </AnsweredOrRefused>
        )}
      </Asking>
    </AssetFrame>
  );
}
