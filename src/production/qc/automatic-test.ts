import type { QcTestResults } from "@/data/records";
import { settings } from "@/data/settings";
import {
  openNamespaceSocket,
  QC_TEST_NAMESPACE,
  type QcAutoTestUpdate,
  type QcEntity,
  QcMessage,
  type ReceivedFromQcTest,
  session,
} from "@/data/socket";
import { isVerdict } from "./plan";

export interface AutomaticRun {
  /** "waiting" lasts until the service's first status. */
  link: "waiting" | "unreachable" | "ready";
  /** A run was started from here. */
  isStarted: boolean;
  /** The connection was lost since then, and the run may have ended with it. */
  wasCutOff?: boolean;
  details: QcTestResults;
  final_status?: number;
  failure_reason?: string;
  warning?: string;
}

export const noRun: AutomaticRun = { link: "waiting", isStarted: false, details: {} };

export const awaitsVerdict = ({ isStarted, final_status }: AutomaticRun) =>
  isStarted && !isVerdict(final_status);

function withUpdate(run: AutomaticRun, update: QcAutoTestUpdate): AutomaticRun {
  const { details, final_status, failure_reason, warning } = update;
  return {
    ...run,
    link: "ready",
    details: details && Object.keys(details).length > 0 ? details : run.details,
    final_status: Number(final_status ?? Number.NaN) >= 0 ? Number(final_status) : run.final_status,
    failure_reason: failure_reason ?? run.failure_reason,
    warning: warning ?? run.warning,
  };
}

/** Milliseconds that the service has for its first status, and to confirm that we leave. */
const GREET_WITHIN = 8000;
const LEAVE_WITHIN = 2000;

/** The one connection of a test drawer to the service that runs an item's automatic tests. */
export class QcTestLink {
  private readonly socket = openNamespaceSocket<ReceivedFromQcTest>(
    settings.IOT_PLATFORM_SOCKET_RTAPP_BASEPATH,
    QC_TEST_NAMESPACE,
    session,
  );
  private readonly listeners: (() => void)[];
  private readonly patience = setTimeout(() => this.run.link === "waiting" && this.lose(), GREET_WITHIN);
  private run = noRun;

  constructor(
    private readonly entity: QcEntity,
    private readonly onChange: (run: AutomaticRun) => void,
  ) {
    this.listeners = [
      this.socket.on("connect", () => this.socket.emit(QcMessage.attach, entity)),
      this.socket.on("connect_error", () => this.lose()),
      this.socket.on("disconnect", () => this.lose()),
      this.socket.on(QcMessage.status, (update = {}) => {
        if (Object.keys(update).length > 0) this.tell(withUpdate(this.run, update));
      }),
    ];
  }

  /** Tells whether the service was asked. The former run's verdict goes. */
  startAutoTest(): boolean {
    if (!this.socket.emit(QcMessage.start)) return false;
    this.tell({ link: "ready", isStarted: true, details: this.run.details });
    return true;
  }

  leave(): void {
    clearTimeout(this.patience);
    for (const stop of this.listeners) stop();
    if (!this.socket.emit(QcMessage.detach, this.entity)) return this.socket.close();
    const timer = setTimeout(() => this.socket.close(), LEAVE_WITHIN);
    this.socket.on(QcMessage.detached, () => {
      clearTimeout(timer);
      this.socket.close();
    });
  }

  private lose() {
    this.tell({ ...this.run, link: "unreachable", wasCutOff: this.run.isStarted });
  }

  private tell(run: AutomaticRun) {
    this.run = run;
    this.onChange(run);
  }
}
