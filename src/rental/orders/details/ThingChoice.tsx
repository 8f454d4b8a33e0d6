import type { PageProps } from "@/data/access";
import { getVendorThingsList } from "@/data/endpoints/things";
import { findByThing } from "@/data/live";
import { ThingCategoryId, type RentalOrder } from "@/data/records";
import { replyOf, type Failure } from "@/data/requests/outcome";
import { hasRemoteLock } from "@/data/things";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LiveThings, LockSwitch, StatusDot, type LiveList } from "@/monitoring";
import { isOut } from "../../rented-days";
import type { OrdersHost } from "../host";
import { isOrderActive } from "../rules";
import { lockWhileRented } from "./lock-command";
import type { OrderThing } from "./things";

interface Props {
  host: OrdersHost;
  order: RentalOrder;
  things: readonly OrderThing[];
  thing_id: number;
  onThingSelect(thing_id: number): void;
}

const loadThings = ({ client_id: vendor_id, application_id }: PageProps) =>
  replyOf(getVendorThingsList({ vendor_id, application_id }, { rental: true }));

function Lock({ host, order, thing_id, live }: Props & { live: LiveList }) {
  const { page } = host;
  const [thing, row] = [findByThing(live.things, thing_id), findByThing(live.rows, thing_id)];
  const isRented = isOut(order, thing_id, thing?.current_assigned_customer);
  // A machine that is yet to join the order, or has gone back from it, may be with another customer.
  if (!isRented && isOrderActive(order.rent_status)) return null;
  if (!thing || !row || !(hasRemoteLock(thing) || thing.category === ThingCategoryId.generator)) return null;
  const askRenter = async (id: number) =>
    findByThing((await loadThings(page)).things, id)?.current_assigned_customer;
  return (
    <span className="order-lock">
      <LockSwitch
        key={thing_id}
        thing_id={thing_id}
        thing_name={thing.name}
        client_id={thing.customer_id ?? page.client_id}
        application_id={thing.application_id ?? page.application_id}
        socket={live.socket}
        dgStatus={live.statusOf(row)}
        thingCommandStatus={thing.commands}
        dg_lock_status={String(row.data["dg_lock_status"] ?? "0")}
        operation_mode={thing.thing_details?.operation_mode}
        isLockControlEnabled={hasRemoteLock(thing)}
        getRemoteLockAccess
        // The machine of a cancelled order may be with somebody else, like that of a closed one.
        rent_status={isRented ? "ongoing" : "completed"}
        triggerCommand={lockWhileRented(host, order, askRenter)}
      />
    </span>
  );
}

function Choice(props: Props & { live?: LiveList; failure?: Failure; onRetry?(): void }) {
  const { host, things, thing_id, onThingSelect, live, failure, onRetry } = props;
  const isManual = things.find(({ id }) => id === thing_id)?.is_non_iot;
  return (
    <>
      {failure && (
        <FailedNotice
          isLine
          message="The live state could not be loaded."
          failure={failure}
          onRetry={onRetry}
          onReturn={onRetry}
        />
      )}
      <div className="order-things">
        {things.map(({ id, name, is_non_iot }) => {
          const row = is_non_iot ? undefined : findByThing(live?.rows, id);
          return (
            <button key={id} type="button" aria-pressed={id === thing_id} onClick={() => onThingSelect(id)}>
              {live && row && <StatusDot status={live.statusOf(row)} />}
              {name}
              {is_non_iot && <small>Non-IoT</small>}
            </button>
          );
        })}
        {live && !isManual && host.page.getRemoteLockAccess?.() && <Lock {...props} live={live} />}
      </div>
    </>
  );
}

/** The order's things as they are now, and the lock of the chosen one. Only this is drawn again with live data. */
export function ThingChoice(props: Props) {
  const { things } = props;
  const { page } = props.host;
  if (things.every(({ is_non_iot }) => is_non_iot)) return <Choice {...props} />;
  const ids = things.map(({ id }) => id);
  return (
    <LiveThings
      key={ids.join()}
      page={page}
      options={{ keep: ({ id }) => ids.includes(id) }}
      load={() => loadThings(page)}
      renderMeanwhile={(onRetry, failure) => <Choice {...props} failure={failure} onRetry={onRetry} />}
    >
      {(live) => <Choice {...props} live={live} />}
    </LiveThings>
  );
}
