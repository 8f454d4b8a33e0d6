import { requestAddress } from "../requests/services";

/** The values of an audit's forms, by section. */
export type AuditDetails = Record<string, Record<string, unknown>>;

export interface AuditRecord {
  audit_version_id: 1;
  /** Whole percents: of the whole audit, then by section. */
  form_completion_percentage: number;
  completion_percentage: Record<string, number>;
  details: AuditDetails;
}

/** Audits are kept at an address of their own, which the page hands over. */
export const getAudit = (apiUrl: string) =>
  requestAddress({ url: apiUrl, method: "GET" }) as Promise<AuditDetails>;

export const saveAudit = (apiUrl: string, audit: AuditRecord) =>
  requestAddress({ url: apiUrl, method: "POST", body: JSON.stringify(audit) });
