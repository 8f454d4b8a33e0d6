import type { Key, ReactNode } from "react";
import AppstoreAddOutlined from "@ant-design/icons/AppstoreAddOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import type { Application } from "@/data/records";
import { isPhone } from "@/data/screen";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntTabs } from "@/kit/controls/AntTabs";
import { AntTree } from "@/kit/controls/AntTree";
import { asOption, searchTree } from "@/kit/controls/options";
import { Checkbox, TreeSelect } from "@/kit/controls/plain";
import { EmptyPicture } from "@/kit/feedback/EmptyPicture";
import { Field } from "@/kit/forms/Field";
import { SelectField } from "@/kit/forms/SelectField";
import type { ApplicationDraft } from "../applications";
import { featureKeysOf, featureTreeOf, heldIn, withTicks } from "../features";
import { endApplicationsOf, type Offer, type OfferedApplication, showsMaxUsers, storedOf } from "../offer";
import { isFuelDeliveryAllowed } from "../parties";

/** What the parts of one application's tab get. */
export interface TabProps {
  application: OfferedApplication;
  draft: ApplicationDraft;
  offer: Offer;
  onChange(draft: ApplicationDraft): void;
}

interface PickerProps {
  label: string;
  placeholder: string;
  offer: Offer;
  chosen: number[];
  /** Somebody uses these, so they can't be taken away. */
  inUse?: readonly number[];
  onChange(ids: number[]): void;
}

/** A new customer gets one application on a phone, and any number everywhere else. */
export function ApplicationPicker({ label, placeholder, offer, chosen, inUse = [], onChange }: PickerProps) {
  const offered = endApplicationsOf(offer);
  const shown = chosen.filter((id) => offered.some((application) => application.id === id));
  if (isPhone() && !offer.stored) {
    return (
      <SelectField<number | undefined>
        label={label}
        allowClear
        placeholder="Select application"
        options={offered.map(asOption)}
        value={shown[0]}
        onChange={(id) => onChange(id === undefined ? [] : [id])}
      />
    );
  }
  const locked = shown.filter((id) => inUse.includes(id));
  const children = offered.map(({ id, name }) => ({ value: id, title: name, disabled: locked.includes(id) }));
  return (
    <Field label={label}>
      <TreeSelect<number[]>
        treeCheckable
        treeDefaultExpandAll
        showSearch={searchTree}
        placeholder={placeholder}
        maxTagCount={0}
        maxTagPlaceholder={`${String(shown.length).padStart(2, "0")} selected`}
        treeData={children.length === 1 ? children : [{ value: "all", title: "All", children }]}
        value={shown}
        onChange={(ids) => onChange([...ids, ...locked])}
      />
    </Field>
  );
}

export const NothingChosen = ({ children }: { children: ReactNode }) => (
  <div className="plan-nothing">
    <EmptyPicture>
      <AppstoreAddOutlined />
    </EmptyPicture>
    <p>{children}</p>
  </div>
);

/** A single application needs no bar. */
export const ApplicationTabs = ({ tabs }: { tabs: (Application & { body: ReactNode })[] }) =>
  tabs.length > 1 ? (
    <AntTabs
      type="card"
      items={tabs.map(({ id, name, body }) => ({ key: String(id), label: name, children: body }))}
    />
  ) : (
    tabs[0]?.body
  );

export const MaxUsers = ({ draft, offer, onChange, onLeft }: TabProps & { onLeft?(): void }) =>
  showsMaxUsers(offer) && (
    <Field label="Maximum Users">
      <AntInputNumber
        prefix={<TeamOutlined aria-hidden />}
        inputMode="numeric"
        min={0}
        precision={0}
        placeholder={offer.stored ? "No limit" : "1000"}
        value={draft.max_users}
        onChange={(max_users) => onChange({ ...draft, max_users })}
        onBlur={onLeft}
      />
    </Field>
  );

export function FeatureTree({ application, draft, offer, onChange }: TabProps) {
  const keys = featureKeysOf(application.groups);
  const stored = storedOf(offer, application.id);
  const tree = featureTreeOf(application.groups, stored && heldIn(stored.features_list ?? []));
  const ticked: string[] = draft.features.filter((key) => keys.includes(key));
  // The control doesn't tick a locked group by itself.
  const fullGroups = tree.filter(({ children }) => children?.every(({ key }) => ticked.includes(key)));
  return (
    <section>
      <h4>Features</h4>
      {tree.length === 0 ? (
        <p className="plan-note">Features Coming Soon</p>
      ) : (
        <AntTree
          aria-label={`Features of ${application.name}`}
          className="plan-features"
          checkable
          selectable={false}
          defaultExpandAll
          treeData={tree}
          checkedKeys={[...ticked, ...fullGroups.map(({ key }) => key)]}
          onCheck={(reported) =>
            onChange({ ...draft, features: withTicks(draft.features, keys, reported as Key[]) })
          }
        />
      )}
    </section>
  );
}

const media = [
  { value: "sms", label: "SMS" },
  { value: "whatsapp", label: "Whatsapp" },
];
const mediaKeys = media.map(({ value }) => value);

export interface FuelProps {
  has_fuel_delivery: boolean;
  onFuelDelivery(isTicked: boolean): void;
}

export function AddOns({ draft, offer, onChange, has_fuel_delivery, onFuelDelivery }: TabProps & FuelProps) {
  const { viewer, partner, types } = offer;
  const offersFuel = isFuelDeliveryAllowed(viewer, partner, types);
  if (isPhone() || (viewer.side !== "owner" && !offersFuel)) return null;
  return (
    <section>
      <h4>Add-ons</h4>
      <div className="customer-ticks">
        {viewer.side === "owner" && (
          <Checkbox.Group
            options={media}
            value={draft.media}
            onChange={(ticked) => onChange({ ...draft, media: withTicks(draft.media, mediaKeys, ticked) })}
          />
        )}
        {offersFuel && (
          <Checkbox checked={has_fuel_delivery} onChange={({ target }) => onFuelDelivery(target.checked)}>
            Automated Fuel Delivery
          </Checkbox>
        )}
      </div>
    </section>
  );
}
