import type { LatestRow } from "@/data/live";
import { RunStatus, type TimeFormat } from "@/data/records";
import { lastValuesTitle } from "../pieces/generator-view/clock";
import "./real-time.css";

interface Props {
  row: LatestRow;
  time_format?: TimeFormat;
}

/** Stands above the dials of a silent thing: they look as live as any. */
export const LastValues = ({ row, time_format }: Props) =>
  row.OnOffStatus === RunStatus.notConnected && (
    <h2 className="last-values">{lastValuesTitle(row, { time_format })}</h2>
  );
