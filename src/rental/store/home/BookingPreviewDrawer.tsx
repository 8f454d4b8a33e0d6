import { useState } from "react";
import { listOf } from "@/data/lenient";
import type { ItemGroup, RentalPeriod } from "@/data/records";
import { isPhone } from "@/data/screen";
import { AntAlert } from "@/kit/controls/AntAlert";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { PriceStructure } from "../../ride/PriceStructure";
import { loadQuote } from "../../ride/quote";
import { PaymentHandler, type PaymentMessage } from "../payment/PaymentHandler";
import { RideFacts } from "../RideFacts";
import { StoreImageCarousel } from "../StoreImageCarousel";
import { bookRide } from "./book-ride";

interface Props {
  group: ItemGroup;
  period: RentalPeriod;
  client_id: number;
  onClose(): void;
  onPaid(): void;
}

/** What a ride will cost. Every attempt pays for the same booking, also from a new preview. */
export function BookingPreviewDrawer({ group, period, client_id, onClose, onPaid }: Props) {
  const [message, setMessage] = useState<PaymentMessage>();

  const footer = (hasQuote: boolean) => (
    <>
      {message && (
        <AntAlert
          type={message.isFailure ? "error" : "warning"}
          title={message.isFailure ? `Payment unsuccessful! ${message.text}` : message.text}
        />
      )}
      <AntButton size="large" onClick={onClose}>
        Back
      </AntButton>
      <PaymentHandler
        order={() => bookRide(period)}
        client_id={client_id}
        setMessage={setMessage}
        onDone={onPaid}
      >
        {(pay) => (
          <AntButton type="primary" size="large" block disabled={!hasQuote} onClick={pay}>
            {message ? "Retry Payment" : "Proceed to pay"}
          </AntButton>
        )}
      </PaymentHandler>
    </>
  );

  return (
    <Asking question={period} ask={() => loadQuote(period)}>
      {(quote) => (
        <AntDrawer
          visible
          className="store-preview"
          aria-label={group.name}
          width={isPhone() ? "100%" : 480}
          closable={false}
          push={false}
          onClose={onClose}
          footer={footer(quote.hasCome)}
        >
          <StoreImageCarousel imagesArray={listOf(group.images)} />
          <h2>{group.name}</h2>
          <Answered answer={quote} waiting={<SkeletonRows rows={6} />}>
            {(billDetails) => (
              <>
                <RideFacts period={period} pattern="DD MMM YYYY, HH:mm" billDetails={billDetails} />
                <PriceStructure billDetails={billDetails} />
              </>
            )}
          </Answered>
        </AntDrawer>
      )}
    </Asking>
  );
}
