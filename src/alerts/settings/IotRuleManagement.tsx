import { readQuery } from "@/data/page-paths";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { RentalUserAlertSettings } from "../channels/RentalUserAlertSettings";
import { RentalThingRuleTemplates } from "../rules/RentalThingRuleTemplates";
import { chosenCategory, isRentalPartner, loadCategories, rentalCategory } from "./categories";
import { Choice, type Entry } from "./Choice";
import type { AlertPageProps } from "./page-props";
import { RuleManagement } from "./RuleManagement";
import { isAtUsers } from "./SettingsFrame";
import { turnTo } from "./turn-to";

interface SelectProps {
  page: AlertPageProps;
  answer: Answer<Entry[]>;
  category_id: number;
}

function AlertCategorySelect({ page, answer: { data = [], failure, retry }, category_id }: SelectProps) {
  if (failure) {
    return (
      <FailedNotice isLine message="The categories could not be loaded." failure={failure} onRetry={retry} />
    );
  }
  return (
    <Choice
      label={category_id === rentalCategory.id ? "Category" : "Category :"}
      entries={data}
      chosen={data.find(({ id }) => id === category_id)}
      onChoose={(catId) => turnTo(page, { catId }, "push")}
    />
  );
}

/** A partner's alert settings. One that rents things out has those of its orders, too. */
export function IotRuleManagement(page: AlertPageProps) {
  if (!isRentalPartner(page)) return <RuleManagement {...page} iotRentalCategory={{ select: null }} />;
  return (
    <Asking question={page.client_id} ask={() => loadCategories(page.client_id)}>
      {(answer) => {
        const category_id = chosenCategory(answer.data ?? [], readQuery(page.location.search)["catId"]);
        const select = <AlertCategorySelect page={page} answer={answer} category_id={category_id} />;
        if (category_id !== rentalCategory.id)
          return <RuleManagement {...page} iotRentalCategory={{ select }} />;
        const Tab = isAtUsers(page) ? RentalUserAlertSettings : RentalThingRuleTemplates;
        const of = {
          client_id: page.customer_id ?? page.client_id,
          application_id: Number(page.application_id),
        };
        return <Tab page={page} of={of} choices={select} />;
      }}
    </Asking>
  );
}
