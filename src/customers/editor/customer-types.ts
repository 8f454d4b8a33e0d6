import { CustomerType } from "@/data/access";

export const customerTypeNames: Record<number, string> = {
  [CustomerType.oem]: "OEM",
  [CustomerType.reseller]: "Reseller",
  [CustomerType.serviceProvider]: "Service Provider",
  [CustomerType.rentalPartner]: "Rental Partner",
  [CustomerType.endCustomer]: "End Customer",
};

export const isEndCustomer = (types: readonly number[]) => types.includes(CustomerType.endCustomer);
export const isRental = (types: readonly number[]) => types.includes(CustomerType.rentalPartner);
export const onlyRental = (types: readonly number[]) => types.length === 1 && isRental(types);

/** A customer is an end customer or a partner of some kinds, never both. */
export const customerTypeDisabled = (type: number, chosen: readonly number[]) =>
  chosen.length > 0 && !chosen.includes(type) && isEndCustomer([type]) !== isEndCustomer(chosen);
