import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { Link } from "react-router";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { PageHeading } from "@/kit/text/PageHeading";
import { mayListThings } from "../list/list-view";
import { getCustomerData } from "./offer";
import { QuickAddForm } from "./QuickAddForm";
import "./quick-add.css";

/** Adds several things at once, with only their essentials: typed, or from a spreadsheet. */
export const ThingQuickAdd = (page: PageProps) => (
  <div className="quick-add">
    <PageHeading title="Quick Add">
      <Link
        className="klvr-icon-button klvr-icon-button-quiet"
        aria-label="Close"
        to={getPagePath(page, "things")}
      >
        <CloseOutlined />
      </Link>
    </PageHeading>
    {mayListThings(page) && page.getViewAccess(["ThingManagement:Add"]) ? (
      <Asked ask={() => getCustomerData(page)}>{(offer) => <QuickAddForm page={page} offer={offer} />}</Asked>
    ) : (
      <AccessDenied />
    )}
  </div>
);
