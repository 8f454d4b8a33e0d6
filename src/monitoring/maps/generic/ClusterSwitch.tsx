import { AntSwitch } from "@/kit/controls/AntSwitch";

interface Props {
  isOn: boolean;
  onChange(isOn: boolean): void;
}

export const ClusterSwitch = ({ isOn, onChange }: Props) => (
  <label className="cluster-switch" htmlFor="cluster_view">
    Cluster View <AntSwitch id="cluster_view" checked={isOn} onChange={onChange} />
  </label>
);
