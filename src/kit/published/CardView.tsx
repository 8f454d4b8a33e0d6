import { memo } from "react";
import { listOf } from "@/data/lenient";
import { AntCard } from "@/kit/controls/AntCard";
import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import {
  type ParameterValue,
  type ParameterValueConfig,
  ParameterWithValue,
} from "@/kit/figures/ParameterWithValue";
import "./CardView.css";

interface CardBody {
  config?: { header_class_name?: string };
  data_packet?: { head?: string; data?: ParameterValue[] }[];
}

interface DataCard {
  name: string;
  /** Columns of 24, by screen size. */
  span?: number;
  xxl?: number;
  xl?: number;
  lg?: number;
  body_data?: CardBody;
}

interface Props {
  dataPacket?: DataCard[];
  /** Pixels between cards. */
  gutter?: number;
  /** Per cent. */
  cardContainerWidth?: number;
}

const pairs: ParameterValueConfig = {
  parameter_config: { textAlign: "left", color: "var(--textQuiet)", fontSize: "12px", fontWeight: "normal" },
  value_config: { textAlign: "left", color: "var(--text)", fontSize: "16px", fontWeight: "600" },
  text_alignment: "left",
  display_style: "flex",
  position: "inverted",
};

const CardViewBody = ({ config, data_packet }: CardBody) => (
  <div className="type-container">
    {listOf(data_packet).map(({ head, data }, index) => (
      // Groups and cards may share a name.
      // oxlint-disable-next-line react/no-array-index-key
      <div key={index}>
        {head && <div className={config?.header_class_name}>{head}</div>}
        <ParameterWithValue paramWithValue={{ parameterData: data, config: pairs }} />
      </div>
    ))}
  </div>
);

/** A grid of cards with names and values. It is drawn again when it gets another list of cards. */
export const CardView = memo(
  ({ dataPacket, gutter = 35, cardContainerWidth = 100 }: Props) => (
    <div style={{ width: `${cardContainerWidth}%` }}>
      <AntRow className="data-view-container" gutter={[gutter, gutter]}>
        {listOf(dataPacket).map(({ name, body_data, ...columns }, index) => (
          // oxlint-disable-next-line react/no-array-index-key
          <AntCol key={index} {...columns}>
            <AntCard className="card card-box-shadow-new">
              <h3>{name}</h3>
              <div className="grid-container">{body_data && <CardViewBody {...body_data} />}</div>
            </AntCard>
          </AntCol>
        ))}
      </AntRow>
    </div>
  ),
  (drawn, next) => drawn.dataPacket === next.dataPacket,
);
