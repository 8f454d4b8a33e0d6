import "./status-dot.css";

interface Props {
  status?: string;
  /** Tanks only are connected or not. */
  isTank?: boolean;
  /** What the page calls a thing that runs, such as "Moving". */
  runningName?: string;
}

const looks: Record<string, [name: string, className: string] | undefined> = {
  "1": ["Running", "running"],
  "2": ["Not Connected", "not-connected"],
};

/** The run state as a mark of its own shape, for eyes that don't tell the colours apart. */
export function StatusDot({ status, isTank, runningName = isTank ? "Connected" : undefined }: Props) {
  const [name, className] = looks[status ?? ""] ?? ["Stopped", "stopped"];
  const label = (className === "running" && runningName) || name;
  return (
    <svg className={`status-dot ${className}`} role="img">
      <title>{label}</title>
    </svg>
  );
}
