import { QcTestStatus } from "@/data/records";
import { StateTag, type Tone } from "@/kit/text/StateTag";

const looks: Record<number, [text: string, tone: Tone] | undefined> = {
  [QcTestStatus.notTested]: ["QC not done", "neutral"],
  [QcTestStatus.passed]: ["QC passed", "good"],
  [QcTestStatus.incomplete]: ["QC incomplete", "warning"],
  [QcTestStatus.failed]: ["QC failed", "bad"],
  [QcTestStatus.inProgress]: ["QC incomplete", "warning"],
};

/** A `QcTestStatus` in words; nothing for an unknown one. */
export function QcTag({ status }: { status: number | undefined }) {
  const look = status === undefined ? undefined : looks[status];
  return look && <StateTag tone={look[1]}>{look[0]}</StateTag>;
}
