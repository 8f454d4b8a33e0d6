import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import CommentOutlined from "@ant-design/icons/CommentOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import IdcardOutlined from "@ant-design/icons/IdcardOutlined";
import { Link } from "react-router";
import type { RentalOrder } from "@/data/records";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { StateTag } from "@/kit/text/StateTag";
import type { People } from "../people";
import {
  accessAvailable,
  hasNoOrderLink,
  isEditDisabled,
  isRemovalDisabled,
  type LinkBase,
  orderName,
  stepPath,
  toDisplayText,
} from "../rules";
import { documentsStateOf } from "../steps/review";

export type OrderRow = RentalOrder & { id: number };

/** What rows and cards know of their list, and can ask of it. */
export interface OrderListing extends LinkBase {
  currency: string;
  people: People;
  go(path: string): void;
  deleteOpen(order: RentalOrder): void;
  openFeedback(order: RentalOrder): void;
}

interface Props {
  order: RentalOrder;
  listing: OrderListing;
}

/** How far a rider's documents are, and the way to their review. */
export function DocOpener({ order, listing }: Props) {
  const { text, tone } = documentsStateOf(order);
  const state = (
    <StateTag tone={tone}>
      <IdcardOutlined aria-hidden /> {text}
    </StateTag>
  );
  if (!accessAvailable(listing.vendor, "edit") || hasNoOrderLink(order, listing.vendor)) return state;
  return (
    <Link
      className="order-documents"
      aria-label={`Documents of ${orderName(order)}: ${text}`}
      to={stepPath(order, listing, "doc-verification")}
    >
      {state}
    </Link>
  );
}

export function OrderActions({ order, listing }: Props) {
  const { vendor } = listing;
  if (!accessAvailable(vendor, "edit")) return null;
  const { removal, feedback } = vendor.rentalConfig;
  const items = [
    {
      key: "edit",
      label: "Edit",
      icon: <EditOutlined aria-hidden />,
      disabled: isEditDisabled(order, vendor),
      onClick: () => listing.go(stepPath(order, listing, "edit")),
    },
    {
      key: removal,
      label: toDisplayText(removal),
      icon: removal === "cancel" ? <CloseCircleOutlined aria-hidden /> : <DeleteOutlined aria-hidden />,
      disabled: isRemovalDisabled(order, vendor),
      onClick: () => listing.deleteOpen(order),
    },
  ];
  return (
    <div className="order-actions">
      {feedback && (order.rent_status === "ongoing" || order.rent_status === "completed") && (
        <button
          type="button"
          className="klvr-icon-button"
          title="Feedback"
          aria-label={`Feedback of ${orderName(order)}`}
          onClick={() => listing.openFeedback(order)}
        >
          <CommentOutlined />
        </button>
      )}
      <MoreMenu label={`Actions of ${orderName(order)}`} items={items} />
    </div>
  );
}
