import type { KeyboardEvent } from "react";
import { listOf } from "@/data/lenient";
import { AntCard } from "@/kit/controls/AntCard";
import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import { classes } from "@/kit/controls/classes";
import { type ParameterValue, type ParameterValueConfig, ParameterWithValue } from "./ParameterWithValue";
import "./KpiRow.css";

type ScreenClass = "xxl" | "xl" | "lg" | "md" | "sm" | "xs";

export interface KpiItem extends ParameterValue {
  key: string | number;
}

export interface KpiRowProps {
  data?: KpiItem[];
  /** Key of the highlighted tile. */
  activeKpi?: KpiItem["key"];
  /** Gets the key of a pressed tile. Without it tiles can't be pressed. */
  kpiOnClick?: (key: KpiItem["key"]) => void;
  parameterValueConfig?: ParameterValueConfig;
  kpiClassName?: string;
  activeKpiClassName?: string;
  /** Columns per tile, of 24. */
  colResponsive?: Partial<Record<ScreenClass, number>>;
  /** Pixels between tiles. */
  rowGutter?: Partial<Record<ScreenClass, number>>;
  justify?: "center";
}

interface Props extends KpiRowProps {
  columnClass: string;
}

const centred = { textAlign: "center", color: "var(--text)" } as const;

const tileTexts: ParameterValueConfig = {
  parameter_config: { ...centred, fontSize: "14px", fontWeight: "normal" },
  value_config: { ...centred, fontSize: "20px", fontWeight: "bold" },
  text_alignment: "center",
  display_style: "block",
  position: "normal",
};
const tileColumns = { xxl: 4, xl: 4, lg: 8, md: 8, sm: 8, xs: 12 };
const tileGaps = { xxl: 40, xl: 20, lg: 60, md: 40, sm: 40, xs: 40 };

const pressedBy = (press: () => void) => ({
  role: "button",
  tabIndex: 0,
  onClick: press,
  onKeyDown: (event: KeyboardEvent) => {
    if (event.key !== "Enter" && event.key !== " ") return;
    event.preventDefault();
    press();
  },
});

/** A row of figures, one card each; one of them can be the chosen one. */
export const KpiRow = ({
  data,
  activeKpi,
  kpiOnClick,
  parameterValueConfig = tileTexts,
  kpiClassName,
  activeKpiClassName = "active",
  colResponsive = tileColumns,
  rowGutter = tileGaps,
  justify,
  columnClass,
}: Props) => (
  <div className="kpi-row">
    <AntRow id="card_component" justify={justify} gutter={rowGutter}>
      {listOf(data).map((item) => {
        const isActive = item.key === activeKpi;
        return (
          <AntCol key={item.key} className={columnClass} {...colResponsive}>
            <AntCard
              className={classes("card-view", kpiClassName, isActive && activeKpiClassName)}
              {...(typeof kpiOnClick === "function" && {
                ...pressedBy(() => kpiOnClick(item.key)),
                "aria-pressed": isActive,
              })}
            >
              <ParameterWithValue paramWithValue={{ parameterData: [item], config: parameterValueConfig }} />
            </AntCard>
          </AntCol>
        );
      })}
    </AntRow>
  </div>
);
