import BulbOutlined from "@ant-design/icons/BulbOutlined";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import ExperimentOutlined from "@ant-design/icons/ExperimentOutlined";
import FieldTimeOutlined from "@ant-design/icons/FieldTimeOutlined";
import FireOutlined from "@ant-design/icons/FireOutlined";
import LineChartOutlined from "@ant-design/icons/LineChartOutlined";
import NodeIndexOutlined from "@ant-design/icons/NodeIndexOutlined";
import PercentageOutlined from "@ant-design/icons/PercentageOutlined";
import PoweroffOutlined from "@ant-design/icons/PoweroffOutlined";
import RiseOutlined from "@ant-design/icons/RiseOutlined";
import SyncOutlined from "@ant-design/icons/SyncOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";

/** The picture that stands for a figure wherever it is shown. */
const icons: Record<string, typeof FireOutlined | undefined> = {
  vbat: PoweroffOutlined,
  temp: FireOutlined,
  press: DashboardOutlined,
  ain_press: DashboardOutlined,
  oil_temp: FireOutlined,
  ima_temp: FireOutlined,
  volt: ThunderboltOutlined,
  curr: RiseOutlined,
  hz: LineChartOutlined,
  watt: LineChartOutlined,
  rnhr: FieldTimeOutlined,
  calculated_runhour: FieldTimeOutlined,
  fuel_consumption: ExperimentOutlined,
  fuel_consumption_per_rnhr: ExperimentOutlined,
  fuel_consumption_per_enrg: ExperimentOutlined,
  enrg: ThunderboltOutlined,
  enrg_per_fuel_consumption: ThunderboltOutlined,
  load_percentage: PercentageOutlined,
  rpm: SyncOutlined,
  speed: DashboardOutlined,
  distance_travelled: NodeIndexOutlined,
  vbat_consumed: ThunderboltOutlined,
  fuel: ExperimentOutlined,
  mvol: ThunderboltOutlined,
  mt_power: RiseOutlined,
  mt_energy: BulbOutlined,
  mt_pf: PercentageOutlined,
  mfreq: LineChartOutlined,
  mrun_hr: FieldTimeOutlined,
  rm_temp: FireOutlined,
  fan_cur: SyncOutlined,
};

export function FigureIcon({ name }: { name: string }) {
  const Icon = icons[name.includes("bts") ? "vbat" : name] ?? ClockCircleOutlined;
  return <Icon aria-hidden className="figure-icon" />;
}
