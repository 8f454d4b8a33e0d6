import type { QcTestResult } from "@/data/records";
import { hasPassed, isJudged } from "./plan";

const box = (className: string, path: string) => (props: { title: string }) =>
  (
    // A drawing, which no picture element could colour by the theme.
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
    <svg className={`qc-mark ${className}`} viewBox="0 0 58 58" role="img" aria-label={props.title}>
      <title>{props.title}</title>
      <rect width="58" height="58" rx="12" />
      <path d={path} />
    </svg>
  );

const TickedBoxIcon = box("is-passed", "M14 30l11 11l19-23");
const CrossedBoxIcon = box("is-failed", "M17 17l24 24M41 17l-24 24");

/** How one test went; its place stays free until it has a result. */
export function ResultMark({ result }: { result?: QcTestResult }) {
  if (!result || !isJudged(result)) return <span className="qc-mark" />;
  return hasPassed(result) ? <TickedBoxIcon title="Passed" /> : <CrossedBoxIcon title="Failed" />;
}
