import { addTime, formatTime, now, pickedDay, readStoredDate } from "../time";

/** Services of a machine's first years: each is due after so many days or run hours, whichever comes first. */
const steps = [
  { days_to_be_added: 90, runhour: 250 },
  { days_to_be_added: 270, runhour: 750 },
  { days_to_be_added: 450, runhour: 1250 },
  { days_to_be_added: 630, runhour: 1750 },
  { days_to_be_added: 810, runhour: 2250 },
];

export interface ServiceDue {
  /** Run hours to go; negative when the machine has run past them. */
  runhour: number;
  /** Means nothing when the commissioning date isn't known. */
  date: string;
}

/** Unix seconds of what the platform holds as a commissioning date; 0 when it isn't known. */
function commissionedAt(date: string | number | undefined): number {
  const text = String(date ?? "");
  return text.length < 2 ? 0 : pickedDay(readStoredDate(text)) || 0;
}

/** The next service of a machine; nothing when all are behind it. */
export function getNextServiceDue(
  runHours = 0,
  commissioning_date?: string | number,
): ServiceDue | undefined {
  const start = commissionedAt(commissioning_date);
  const today = now();
  const dueAt = ({ days_to_be_added }: (typeof steps)[number]) => addTime(start, days_to_be_added, "day");
  const isAhead = (step: (typeof steps)[number]) => dueAt(step) > today;

  const byHours = steps.find((step) => step.runhour > runHours);
  const byDate = () => (runHours > 0 && byHours && isAhead(byHours) ? byHours : steps.find(isAhead));
  const next = start > 0 ? byDate() : byHours;
  return (
    next && { runhour: next.runhour - Math.round(runHours), date: formatTime(dueAt(next), "DD MMM YYYY") }
  );
}

/** The same as a line of text; empty when nothing is due. */
export function getServiceDueText(runHours: number, commissioning_date?: string | number): string {
  const next = getNextServiceDue(runHours, commissioning_date);
  if (!next) return "";
  const date = commissionedAt(commissioning_date) > 0 ? ` / ${next.date}` : "";
  return `Next maintenance due: ${next.runhour} Hr${date}`;
}
