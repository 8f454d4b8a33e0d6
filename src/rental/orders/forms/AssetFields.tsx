import { lazy, memo } from "react";
import { getRentalOrderTrend, getStoreItemGroups } from "@/data/endpoints/rental";
import { getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { inZone, now } from "@/data/time";
import { asOption } from "@/kit/controls/options";
import { Select } from "@/kit/controls/plain";
import { Asking } from "@/kit/feedback/Asking";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { Field } from "@/kit/forms/Field";
import { optionsOf } from "../people";
import { orderIdsOf, type Vendor } from "../rules";
import { MissingNotice, ThingsSelect } from "./fields";
import {
  assigneeOf,
  mayAssign,
  type TestDriveDraft,
  type TestDriveSetting,
  thingsIn,
} from "./test-drive-draft";
import type { OfferedThing } from "./things";

const OrderTrendChart = lazy(async () => ({
  default: memo((await import("./OrderTrendChart")).OrderTrendChart),
}));

const getAllProducts = async ({ vendor_id }: Vendor) =>
  listOf((await replyOf(getStoreItemGroups(vendor_id))).groups);

async function fetchThingsData(vendor: Vendor, group_id: number): Promise<OfferedThing[]> {
  const reply = await replyOf(getVendorThingsList(orderIdsOf(vendor), { thing_group: group_id }));
  return listOf(reply.things).map(({ id, name, group_name }) => ({ id, name, group_name }));
}

async function fetchOrderTrend({ vendor_id }: Vendor, thing_id: number) {
  const today = (hour: number) => inZone(now(), (clock) => clock.startOf("day").hour(hour));
  const [start_time, end_time] = [today(9), today(21)];
  return listOf((await replyOf(getRentalOrderTrend(vendor_id, { start_time, end_time, thing_id }))).trend);
}

interface Props {
  setting: TestDriveSetting;
  draft: TestDriveDraft;
  onChange(changes: Partial<TestDriveDraft>): void;
}

const Representative = ({ setting, draft, onChange }: Props) => (
  <Field label="Assign Sales Representative">
    <Select<number | undefined>
      placeholder="Select Sales Representative"
      allowClear={!setting.order?.assigned_to}
      options={optionsOf(setting.people.assignableList)}
      labelRender={({ label, value }) => label ?? setting.people.allUsersList[Number(value)] ?? "-"}
      value={assigneeOf(draft, setting) || undefined}
      onChange={(assigned_to = 0) => onChange({ assigned_to })}
    />
  </Field>
);

const Product = ({ setting: { vendor, order }, draft, onChange }: Props) => (
  <Asking waits={Boolean(order && draft.group_id)} ask={() => getAllProducts(vendor)}>
    {(products) => (
      <div className="order-field">
        <Field label="Select Product *" name="group_id">
          <Select<number>
            placeholder="Select Product"
            disabled={Boolean(order?.assets?.[0]?.group_id)}
            options={products.data?.map(asOption)}
            labelRender={({ label }) => label ?? order?.assets?.[0]?.group_name ?? "-"}
            value={draft.group_id}
            onChange={(group_id) => onChange({ group_id })}
          />
        </Field>
        <MissingNotice what="The products" answer={products} />
      </div>
    )}
  </Asking>
);

function Assets({ setting: { vendor }, draft, onChange }: Props) {
  const { group_id } = draft;
  const things = thingsIn(draft);
  const first = things[0]?.id;
  return (
    <div className="order-field">
      <Asking question={group_id} waits={!group_id} ask={() => fetchThingsData(vendor, group_id!)}>
        {(answer) => (
          <Field label="Assign Asset" name="things">
            <ThingsSelect
              disabled={!group_id}
              placeholder={group_id ? "Select Asset" : "Select product first"}
              answer={answer}
              value={things}
              onChange={(chosen) => onChange({ things: { ...draft.things, [group_id!]: chosen } })}
            />
          </Field>
        )}
      </Asking>
      {first && (
        <Asking key={first} ask={() => fetchOrderTrend(vendor, first)}>
          {(trend) => (
            <LazyPart name="The chart">
              <MissingNotice what="Today's test drives" answer={trend} />
              {trend.data && trend.data.length > 0 && <OrderTrendChart order_trend={trend.data} />}
            </LazyPart>
          )}
        </Asking>
      )}
    </div>
  );
}

/** What is driven and, for those who may assign, with whom and in which car. */
export const AssetFields = (props: Props) => (
  <>
    {mayAssign(props.setting) && <Representative {...props} />}
    <Product {...props} />
    {mayAssign(props.setting) && <Assets {...props} />}
  </>
);
