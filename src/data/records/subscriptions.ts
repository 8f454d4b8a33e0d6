/** Prices and billing of a subscription, and of the template for one type of thing. */
export interface SubscriptionTerms {
  thing_type?: number;
  /** What the price counts: "thing", or devices. */
  basis?: string;
  plan?: string;
  plan_type?: "free" | "paid";
  billing_freq?: "annual" | "half_yearly" | "quarterly" | "monthly";
  price_per_thing?: number;
  fixed_price?: number;
  max_things?: number;
  buffer_period?: number;
  /** Days of the month, 1 to 28. */
  preferred_dates?: number[];
  /** 0 for ever. */
  no_of_billing_cycle?: number;
  currency?: string;
}

export interface Subscription extends SubscriptionTerms {
  id?: number;
  /** The customer or partner that is billed. */
  owner_id?: number;
  end_customer_id?: number;
  things_no?: number;
  start_date?: number;
  end_date?: number;
  renew_time?: number;
  last_billed?: number;
  /** Monthly recurring revenue. */
  mrr?: number;
  status?: "active" | "due" | "cancelled" | "expired" | "overdue";
  free_trial_extensions?: unknown[];
  expire_remaining_day?: number;
  is_past_entry?: boolean;
  convert_thing_to_paid?: boolean;
  /** When changed prices begin to count. */
  apply_settings?: "immediate" | "next";
}

export interface SubscriptionTemplate extends SubscriptionTerms {
  id?: number;
  vendor_id?: number;
}

export interface SubscriptionsList {
  subscriptions: Subscription[];
  summary: { total_mrr?: number };
  total_counts: number;
}

export const billingCycleLabels: Record<string, string | undefined> = {
  monthly: "Monthly",
  quarterly: "Quarterly",
  half_yearly: "Half Yearly",
  annual: "Annual",
};
