import { useState } from "react";
import { noop } from "es-toolkit";
import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import ExclamationCircleOutlined from "@ant-design/icons/ExclamationCircleOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { BackCloses } from "@/kit/controls/BackCloses";
import { Asking } from "@/kit/feedback/Asking";
import { IdentityDocumentsForm } from "../documents/IdentityDocumentsForm";
import { documentStatus, loadProfile } from "../documents/profile";

interface Props {
  /** With it, missing documents are asked for. */
  client_id?: number;
  /** It is the booking before this one that turned out to be paid. */
  isEarlier: boolean;
  onDone(): void;
}

export function PaymentSuccessPage({ client_id, isEarlier, onDone }: Props) {
  const [isUploading, setUploading] = useState(false);
  return (
    <div id="payment_success">
      {isUploading && <BackCloses onBack={noop} />}
      <header>
        <CheckCircleFilled aria-hidden />
        <h1>Payment Successful.</h1>
        <p>
          {isEarlier
            ? "Your earlier payment has come through. Nothing new was booked or charged."
            : "Your order has been placed!"}
        </p>
      </header>
      {client_id !== undefined && (
        <Asking ask={loadProfile}>
          {({ data, hasFailed }) =>
            (hasFailed || (data && documentStatus(data) === "missing")) && (
              <section className="klvr-card">
                <h2>Upload documents for hassle-free pickup from Hub!</h2>
                <p className="payment-note">
                  <strong>
                    <ExclamationCircleOutlined aria-hidden /> Note:
                  </strong>{" "}
                  You won't be permitted to use the rental service, and the order will be cancelled, if the
                  hub management doesn't approve the document verification. Documents can be uploaded right
                  away or brought when picking up the bike.
                </p>
                <IdentityDocumentsForm client_id={client_id} stored={data} onBusy={setUploading} />
              </section>
            )
          }
        </Asking>
      )}
      <AntButton type="primary" size="large" block disabled={isUploading} onClick={onDone}>
        Go to My Rides
      </AntButton>
    </div>
  );
}
