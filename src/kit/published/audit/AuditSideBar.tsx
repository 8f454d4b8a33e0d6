import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import { PercentageCircle } from "./PercentageCircle";
import "./audit.css";

interface Props {
  config?: { key: string; text: string; img?: string; progress?: number }[];
  activeKey?: string;
  onSectionClick?: (key: string, index: number) => void;
}

/** The sections of an audit, each with how much of it is filled in. */
export const AuditSideBar = ({ config = [], activeKey, onSectionClick }: Props) => (
  <nav className="audit-side-bar">
    {config.map(({ key, text, img, progress }, index) => (
      <button
        key={key}
        type="button"
        className={classes("audit-section", key === activeKey && "active-section")}
        aria-label={`${plainText(text)}, ${progress ?? 0}%`}
        aria-current={key === activeKey}
        onClick={() => onSectionClick?.(key, index)}
      >
        <AntRow align="middle" gutter={8}>
          <AntCol span={4}>{img && <img src={img} alt="" />}</AntCol>
          <AntCol span={16}>
            <FormattedText text={text} />
          </AntCol>
          <AntCol span={4}>
            <PercentageCircle progress={progress} lineWidth={40} />
          </AntCol>
        </AntRow>
      </button>
    ))}
  </nav>
);
