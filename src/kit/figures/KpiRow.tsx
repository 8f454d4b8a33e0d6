import type { CSSProperties, KeyboardEvent } from "react";
import { listOf } from "@/data/lenient";
import { AntCard } from "@/kit/controls/AntCard";
import { classes } from "@/kit/controls/classes";
import { type ParameterValue, type ParameterValueConfig, ParameterWithValue } from "./ParameterWithValue";
import "./KpiRow.css";

const screenClasses = ["xs", "sm", "md", "lg", "xl", "xxl"] as const;
type OnScreens = Partial<Record<(typeof screenClasses)[number], number>>;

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
  colResponsive?: OnScreens;
  /** Pixels between tiles. */
  rowGutter?: OnScreens;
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

/** For the style sheet, which knows the screen; what is left out is as on the next narrower one. */
function variablesOf(name: string, sizes: OnScreens, last: number, unit = "") {
  const variables: Record<string, string> = {};
  for (const screen of screenClasses)
    variables[`--${name}-${screen}`] = `${(last = sizes[screen] ?? last)}${unit}`;
  return variables as CSSProperties;
}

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
    {/* The control kit's grid is heavy, and these tiles stand on the first page of the day. */}
    <div
      id="card_component"
      style={{
        justifyContent: justify,
        ...variablesOf("columns", colResponsive, 24),
        ...variablesOf("gap", rowGutter, 0, "px"),
      }}
    >
      {listOf(data).map((item) => {
        const isActive = item.key === activeKpi;
        return (
          <div key={item.key} className={classes("kpi-column", columnClass)}>
            <AntCard
              className={classes("card-view", kpiClassName, isActive && activeKpiClassName)}
              {...(typeof kpiOnClick === "function" && {
                ...pressedBy(() => kpiOnClick(item.key)),
                "aria-pressed": isActive,
              })}
            >
              <ParameterWithValue paramWithValue={{ parameterData: [item], config: parameterValueConfig }} />
            </AntCard>
          </div>
        );
      })}
    </div>
  </div>
);
