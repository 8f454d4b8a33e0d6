import type { QcTestResults } from "../records";

/** What the service of the automatic quality tests speaks. It knows the user by the query's `s_token`. */
export const QC_TEST_NAMESPACE = "production-qc-testing";

export const QcMessage = {
  attach: "connect_to_entity",
  attached: "connected_to_entity",
  start: "start_test_of_entity",
  status: "update_test_status",
  detach: "disconnect_from_entity",
  detached: "disconnected_from_entity",
} as const;

export interface QcEntity {
  /** A `ProductionEntityType`. */
  entity_type: number;
  entity_id: number;
}

/** A field that is absent or null changes nothing. */
export interface QcAutoTestUpdate {
  /** All results of the run so far. */
  details?: QcTestResults | null;
  /** A `QcTestStatus`. */
  final_status?: number | null;
  failure_reason?: string | null;
  warning?: string | null;
}

export interface ReceivedFromQcTest {
  [QcMessage.status]: QcAutoTestUpdate;
  [QcMessage.detached]: unknown;
  /** The socket's own: an attempt to connect has failed, or the connection is lost. */
  connect_error: unknown;
  disconnect: unknown;
}
