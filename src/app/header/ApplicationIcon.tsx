import { createElement } from "react";
import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import CloudOutlined from "@ant-design/icons/CloudOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import FireOutlined from "@ant-design/icons/FireOutlined";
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
};

export const ApplicationIcon = ({ id }: { id: number }) => createElement(icons[id] ?? AppstoreOutlined);
