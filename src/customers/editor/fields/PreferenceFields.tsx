import { useMemo } from "react";
import type { PageProps } from "@/data/access";
import { getTerritoriesList } from "@/data/endpoints/users";
import { clockOptions, currencyOptions, timeZoneOptions } from "@/data/preference-choices";
import { replyOf } from "@/data/requests/outcome";
import { convertTerritoryDataToTreeData, fallbackTerritories } from "@/data/territories";
import { searchByLabel, searchTree } from "@/kit/controls/options";
import { TreeSelect } from "@/kit/controls/plain";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Field } from "@/kit/forms/Field";
import { SelectField } from "@/kit/forms/SelectField";
import { type BlockProps, unlistedText } from "./controls";

interface Props extends BlockProps {
  page: Pick<PageProps, "t" | "client_name">;
}

/** A customer lies in a territory of its partner. */
function TerritoryField({ details, offer, page, onChange }: Props) {
  const ask = async () => {
    const { data } = await replyOf(getTerritoriesList(offer.partner.id));
    const territories = data?.length ? data : fallbackTerritories(page.client_name);
    const { territory_id: value } = details;
    const isListed = !value || territories.some(({ id }) => id === value);
    const root = convertTerritoryDataToTreeData(territories);
    return [...(root ? [root] : []), ...(isListed ? [] : [{ value, title: unlistedText(value) }])];
  };
  return (
    <Asking question={offer.partner.id} ask={ask}>
      {({ hasCome, data, failure, hasFailed, retry }) => (
        <div>
          <Field label="Territory">
            <TreeSelect<number | undefined>
              key={offer.partner.id}
              placeholder="Select territory name"
              showSearch={searchTree}
              treeDefaultExpandAll
              treeData={data}
              value={(hasCome && details.territory_id) || undefined}
              disabled={!hasCome}
              loading={!hasCome && !hasFailed}
              onChange={(territory_id) => onChange({ territory_id })}
            />
          </Field>
          {hasFailed && (
            <FailedNotice
              isLine
              message="The territories could not be loaded."
              failure={failure}
              onRetry={retry}
            />
          )}
        </div>
      )}
    </Asking>
  );
}

/** Where the customer is, and how it reads times and prices. Riders and test drivers have fewer of these. */
export function PreferenceFields(props: Props) {
  const { details, offer, page, onChange } = props;
  const { isTestDrive, isRentalStore, isTerritoryEnabled } = offer.viewer;
  const zones = useMemo(() => timeZoneOptions(details.client_time_zone), [details.client_time_zone]);
  if (isTestDrive) return null;
  return (
    <>
      {!isRentalStore && isTerritoryEnabled && <TerritoryField {...props} />}
      <SelectField<string>
        label="Time Zone"
        showSearch={searchByLabel}
        options={zones}
        value={details.client_time_zone || undefined}
        onChange={(client_time_zone) => onChange({ client_time_zone })}
      />
      {!isRentalStore && (
        <>
          <SelectField<string>
            label="Time Format"
            options={clockOptions}
            value={details.client_time_format || "24_hr"}
            onChange={(client_time_format) => onChange({ client_time_format })}
          />
          <SelectField<string>
            label="Currency"
            placeholder="Select currency"
            options={currencyOptions(page.t)}
            value={details.client_currency || undefined}
            onChange={(client_currency) => onChange({ client_currency })}
          />
        </>
      )}
    </>
  );
}
