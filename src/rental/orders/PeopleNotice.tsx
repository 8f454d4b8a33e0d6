import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { OrdersHost } from "./host";

/** Says why a select of customers or of sales representatives is empty. */
export function PeopleNotice({ host: { peopleFailure, vendor, loadPeople } }: { host: OrdersHost }) {
  if (!peopleFailure) return null;
  const missing = vendor.isTestDrive ? "Customers or users" : "The customers";
  return (
    <FailedNotice
      isLine
      message={`${missing} could not be loaded.`}
      failure={peopleFailure}
      onRetry={loadPeople}
      onReturn={loadPeople}
    />
  );
}
