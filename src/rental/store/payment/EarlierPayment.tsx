import { useEffect } from "react";
import { NetworkReturn } from "@/kit/feedback/NetworkReturn";
import { onPaymentAfterRestart } from "@/phone";
import { firstError, PaymentHandler, tellPayment } from "./PaymentHandler";
import { hasForgottenPayment, keepForVerification } from "./settle";

onPaymentAfterRestart((result) => {
  if (result === "cancelled") tellPayment({ text: firstError, isFailure: true });
  else keepForVerification({ order_id: result.orderId, payment_data: result.reply });
});

function Verification({ verify }: { verify(): void }) {
  const takeUp = () => {
    if (hasForgottenPayment()) verify();
  };
  useEffect(takeUp, [verify]);
  return <NetworkReturn onReturn={takeUp} />;
}

interface Props {
  client_id: number;
  onDone(): void;
}

/**
 * Has a payment verified that is still undecided although nobody waits for it: Android has ended the application
 * during the checkout, or there was no network after it. The rider sees how it ends, as after any payment.
 */
export const EarlierPayment = ({ client_id, onDone }: Props) => (
  <PaymentHandler client_id={client_id} setMessage={tellPayment} onDone={onDone}>
    {(verify) => <Verification verify={verify} />}
  </PaymentHandler>
);
