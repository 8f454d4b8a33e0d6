import type { PageProps } from "@/data/access";
import { readQuery } from "@/data/page-paths";
import { AccessDenied } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { isTab, tabsOf } from "./access";
import { loadCatalogue } from "./catalogue";
import { SubscriptionTab } from "./SubscriptionTab";
import "./subscriptions.css";

/** The billing page: what customers pay for, and the partners' templates for it. */
export function SubscriptionList(page: PageProps) {
  const tabs = tabsOf(page);
  const named = readQuery(page.location.search).tab;
  const tab = isTab(named) ? tabs.find((one) => one === named) : tabs[0];
  if (!tab) {
    return (
      <div className="list-page">
        <AccessDenied />
      </div>
    );
  }
  return (
    <Asking ask={() => loadCatalogue(page)}>
      {(names) => <SubscriptionTab key={tab} {...{ page, tab, names }} />}
    </Asking>
  );
}
