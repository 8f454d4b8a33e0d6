import { type ReactNode, useEffect } from "react";
import ArrowRightOutlined from "@ant-design/icons/ArrowRightOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import { Link } from "react-router";
import type { PageProps } from "@/data/access";
import { identityDocuments } from "@/data/identity-documents";
import { listOf } from "@/data/lenient";
import { settings } from "@/data/settings";
import { isWebAddress } from "@/data/web-address";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { DocumentSides } from "@/kit/documents/DocumentSides";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Facts } from "@/kit/text/Facts";
import { showTitle } from "@/kit/text/page-title";
import type { CustomerListRow } from "../list/rows";
import type { Viewer } from "../viewer";
import { IconButton } from "./DrawerFrame";
import type { Details } from "./load";
import { lookUp, notLookedUp } from "./look-ups";
import { createCardData, createOtherDetails, goToView, type Section } from "./overview";

interface Props {
  page: PageProps;
  viewer: Viewer;
  row: CustomerListRow;
  details: Details;
  setEditVisible(section: Section): void;
}

/** The deployment's own file storage may be a path on the application's host. */
const isOpenable = (address?: string): address is string =>
  Boolean(settings.UPLOAD_PUBLIC_BASE && address?.startsWith(settings.UPLOAD_PUBLIC_BASE)) ||
  isWebAddress(address);

export function CustomerOverviewCard({ page, viewer, row, details, setEditVisible }: Props) {
  useEffect(() => showTitle("Overview - Kelvra IoT Platform"), []);
  const { customer } = row;
  const { info, isPomoAvailable } = details;
  const board = info.client_preferences ?? {};
  const [contact] = listOf(info.contact_details);
  const views = goToView(page, row.id, details);
  const showsTerritory =
    !viewer.servesRiders &&
    viewer.isTerritoryEnabled &&
    (viewer.side === "partner" || row.is_vendor || Boolean(customer.vendor_id));
  const cto = isOpenable(board.cto_file_url) ? (
    <OutsideLink href={board.cto_file_url}>Download file</OutsideLink>
  ) : (
    "NA"
  );

  const card = (title: string, section: Section, body: ReactNode) => (
    <section className="klvr-card customer-section">
      <header>
        <h3>{title}</h3>
        {viewer.may.edit && (
          <IconButton
            name={`Edit ${title}`}
            icon={<EditOutlined />}
            onClick={() => setEditVisible(section)}
          />
        )}
        {section === "all" && views && (
          <Link className="customer-section-link" to={views}>
            View Things <ArrowRightOutlined aria-hidden />
          </Link>
        )}
      </header>
      {body}
    </section>
  );

  return (
    <div className="customer-overview">
      {details.lacksThings && (
        <FailedNotice
          isLine
          message="The customer's things could not be loaded. What depends on them is left out."
        />
      )}
      {card(
        "Details",
        "all",
        <Asking
          question={[customer, info]}
          ask={() => lookUp({ customer, info, viewer, showsTerritory, client_name: page.client_name })}
        >
          {({ data = notLookedUp }) => (
            <Facts facts={createCardData(info, customer, viewer, data, showsTerritory)} />
          )}
        </Asking>,
      )}
      {isPomoAvailable && card("Other Details", "other", <Facts facts={createOtherDetails(board, cto)} />)}
      {viewer.isRentalStore &&
        contact &&
        card(
          "Documents",
          "documents",
          <div className="identity-documents">
            {identityDocuments.map(({ key, title }) => (
              <DocumentSides key={key} title={title} pictures={contact[key]} />
            ))}
          </div>,
        )}
    </div>
  );
}
