import { type ReactNode, useEffect } from "react";
import type { AccessKey } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import type { DevicePageProps } from "@/devices";
import { AccessDenied } from "@/kit/feedback/Asked";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import { showTitle } from "@/kit/text/page-title";
import { PageHeading } from "@/kit/text/PageHeading";
import "../shared/fields.css";
import "./assets.css";

export function listPathOf(page: DevicePageProps) {
  const within = `customer-management/${page.customer_id}/applications/${page.match.params["application_id"]}`;
  return getPagePath(page, page.is_application_filter ? `${within}/rental-assets/list` : "rental-assets");
}

export const goBackToList = (page: DevicePageProps) => page.history.returnTo(listPathOf(page));

interface Props {
  page: DevicePageProps;
  right: AccessKey;
  /** Of the window. */
  title: string;
  heading: string;
  onBack?(): void;
  children: ReactNode;
}

export function AssetFrame({ page, right, title, heading, onBack, children }: Props) {
  useEffect(() => showTitle(title), [title]);
  const goBack = onBack ?? (() => goBackToList(page));
  return (
    <div className="asset-page">
      <PageHeading title={heading} back={{ onClick: () => askIfUnsaved(goBack) }} />
      {page.getViewAccess([right]) ? children : <AccessDenied />}
    </div>
  );
}
