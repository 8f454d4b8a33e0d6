/** What the platform owner keeps a customer's account for. */
export const accountTypeOptions = [
  { label: "Production", value: "production" },
  { label: "Sandbox", value: "sandbox" },
  { label: "Development", value: "development" },
] as const;
