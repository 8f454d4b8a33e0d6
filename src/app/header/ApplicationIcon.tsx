import { createElement } from "react";
import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import BlockOutlined from "@ant-design/icons/BlockOutlined";
import CloudOutlined from "@ant-design/icons/CloudOutlined";
import ClusterOutlined from "@ant-design/icons/ClusterOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import DeploymentUnitOutlined from "@ant-design/icons/DeploymentUnitOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import FireOutlined from "@ant-design/icons/FireOutlined";
import GoldOutlined from "@ant-design/icons/GoldOutlined";
import HomeOutlined from "@ant-design/icons/HomeOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import { ApplicationCode } from "@/data/access";

const icons: Record<number, typeof AppstoreOutlined> = {
  [ApplicationCode.pollutionMonitoring]: CloudOutlined,
  [ApplicationCode.energyMonitoring]: ThunderboltOutlined,
  [ApplicationCode.environmentMonitoring]: EnvironmentOutlined,
  [ApplicationCode.generatorMonitoring]: DashboardOutlined,
  [ApplicationCode.floodMonitoring]: HomeOutlined,
  [ApplicationCode.temperatureMonitoring]: FireOutlined,
  // Only the platform knows what these are for: their pictures just tell them apart.
  25: BlockOutlined,
  27: ClusterOutlined,
  28: GoldOutlined,
  29: DeploymentUnitOutlined,
};

export const ApplicationIcon = ({ id }: { id: number }) => createElement(icons[id] ?? AppstoreOutlined);
