import type { ReactNode } from "react";
import type { PageProps } from "@/data/access";

export interface AlertPageProps extends PageProps {
  /** Inside customer management: whose alerts are shown. Elsewhere they are the signed-in client's. */
  customer_id?: number;
  /** Inside customer management: tells whether that customer rents things out. */
  details_customer_data?: { customer_type?: number[] };
}

/** What a tab gets of the page around it. */
export interface TabProps {
  page: AlertPageProps;
  /** The customer and the application in view. */
  of: { client_id: number; application_id: number };
  /** The page's own selects. */
  choices: ReactNode;
}
