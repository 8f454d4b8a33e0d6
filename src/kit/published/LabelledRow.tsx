import type { ReactNode } from "react";
import { Col, Row } from "antd";
import { Text } from "@/kit/controls/Text";

interface Props {
  className: string;
  labelClass: string;
  contentClass: string;
  label?: ReactNode[];
  /** Label above the content instead of beside it. */
  above?: boolean;
  align?: "middle";
  children: ReactNode;
}

/** Header lines beside what they name, or the content alone when there are none. */
export const LabelledRow = ({
  className,
  labelClass,
  contentClass,
  label,
  above,
  align,
  children,
}: Props) => (
  <Row className={className} justify="center" align={align}>
    {label?.length ? (
      <Col className={labelClass} span={above ? 24 : 10}>
        <Text header_text={label} />
      </Col>
    ) : null}
    <Col className={contentClass} span={above || !label?.length ? 24 : 14}>
      {children}
    </Col>
  </Row>
);
