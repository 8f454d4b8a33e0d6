import { isEqual } from "es-toolkit";
import { CustomerType, type PageProps } from "@/data/access";

type Viewer = Pick<PageProps, "application_id" | "customer_type">;

export const hasCustomerType4 = ({ customer_type }: Viewer) =>
  customer_type?.includes(CustomerType.rentalPartner) ?? false;

export const hasOnlyCustomerType4 = ({ customer_type }: Viewer) =>
  isEqual(customer_type, [CustomerType.rentalPartner]);
