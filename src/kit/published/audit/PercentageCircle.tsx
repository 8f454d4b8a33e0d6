import type { CSSProperties } from "react";
import "./audit.css";

interface Props {
  /** 0 to 100. */
  progress?: number;
  /** Of a circle 350 wide. */
  lineWidth?: number;
  progressColor?: string;
  bgColor?: string;
  textColor?: string;
  textStyle?: CSSProperties;
  showPercentage?: boolean;
  showPercentageSymbol?: boolean;
}

const ring = { cx: 200, cy: 200, r: 175, fill: "none", pathLength: 100 };

/** A ring that fills with progress; as wide as its place, and at most 150 pixels. */
export const PercentageCircle = ({
  progress = 0,
  lineWidth = 30,
  progressColor = "var(--defaultColor)",
  bgColor = "var(--line)",
  textColor = "var(--text)",
  textStyle = { font: "bold 6rem var(--fontFamily)" },
  showPercentage = true,
  showPercentageSymbol = true,
}: Props) => (
  <svg className="percentage-circle" viewBox="0 0 400 400" role="img" aria-label={`${progress}%`}>
    <circle {...ring} stroke={bgColor} strokeWidth={lineWidth} />
    <circle
      {...ring}
      className="percentage-circle-progress"
      stroke={progressColor}
      strokeWidth={lineWidth}
      strokeDasharray={100}
      strokeDashoffset={100 - progress}
      // A round end would leave a dot where there is no progress.
      strokeLinecap={progress > 0 ? "round" : "butt"}
    />
    {showPercentage && (
      <text x="200" y="200" textAnchor="middle" dominantBaseline="central" fill={textColor} style={textStyle}>
        {progress}
        {showPercentageSymbol && "%"}
      </text>
    )}
  </svg>
);
