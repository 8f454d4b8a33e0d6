export { GeneratorDashboard } from "./dashboards/generator/GeneratorDashboard";
